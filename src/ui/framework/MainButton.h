// The one thing that a screen proposes: golden, and what Enter presses. The others of its kind are blue.
#pragma once

class Button;
class Sprite;

namespace MainButton {

void Mark(Button& button, bool isMain);
/// A card that is pressed as a whole, with the plate that stands on it.
void Mark(Button& card, Sprite& plate, bool isMain);

}
