// A colour that fades in over the whole picture, widgets included, and out again. Runs in real time, also while the
// game is paused.
#pragma once

#include "engine/base/Color.h"

namespace ScreenFade {

/// Fades from the current picture to the colour; 0 seconds: at once.
void ToColor(Color color, float seconds);
void Back(float seconds);
bool IsRunning();
/// What covers the picture at the moment; its alpha is 0 when nothing does.
Color Now();
/// Sets a colour that covers the picture until another one is set. While a fade also covers it, only the colour with
/// the higher alpha is drawn.
void Cover(Color color);
Color Covered();

}
