// The one thing that a screen proposes: golden, and what Enter presses. The others of its kind are blue.
#pragma once

class Button;
class Sprite;
class Widget;

namespace MainButton {

void Mark(Button& button, bool isMain);
/// A card that is pressed as a whole, with the plate that stands on it.
void Mark(Button& card, Sprite& plate, bool isMain);
/// A button, or the first one of several, that lacks something is grey, and can be read as well. A click tells why.
void ShowReady(const Widget& button, bool isReady);

}
