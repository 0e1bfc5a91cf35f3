// The button that a screen recommends: golden, and pressed by the Enter key. Other buttons are blue.
#pragma once

class Button;
class Sprite;
class Widget;

namespace MainButton {

void Mark(Button& button, bool isMain);
/// Shows whether the screen recommends this card, which is pressed as a whole. `plate` is the part of the card that is
/// coloured.
void Mark(Button& card, Sprite& plate, bool isMain);
/// Makes a button grey if something is missing, but keeps its text readable, since a click on it tells what. If the
/// widget contains several buttons, the first one changes.
void ShowReady(const Widget& button, bool isReady);

}
