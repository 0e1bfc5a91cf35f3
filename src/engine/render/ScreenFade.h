// A colour that covers the whole picture, widgets included, and leaves it again. Runs in real time, also while the game
// stands still.
#pragma once

#include "engine/base/Color.h"

namespace ScreenFade {

/// From what is seen now to the colour; 0 seconds: at once.
void ToColor(Color color, float seconds);
void Back(float seconds);
bool IsRunning();
/// What covers the picture at the moment; its alpha is 0 when nothing does.
Color Now();
/// A colour that lies over the picture until somebody changes it. The fade hides it.
void Cover(Color color);
Color Covered();

}
