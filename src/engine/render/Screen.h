// The size of what is drawn, in pixels. Points on it count from the bottom left corner.
#pragma once

#include "engine/base/Event.h"

namespace Screen {

int Width();
int Height();
float Aspect();
Event<>& SizeChanged();
/// The window's side; without a window, whoever starts the program sets it.
void SetSize(int width, int height);

}
