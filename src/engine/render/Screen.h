// The size of the drawn picture, in pixels. Its points count from the bottom left corner.
#pragma once

#include "engine/base/Event.h"

namespace Screen {

int Width();
int Height();
float Aspect();
Event<>& SizeChanged();
/// Resolution of scenes relative to the screen, 0.25 to 1: a lower one costs less. Widgets stay sharp.
float SceneScale();
void SetSceneScale(float scale);
/// Call this in each frame in which scenes lie behind a dark cover: a processor that draws may then halve their
/// resolution.
void DimScenes();
/// Whether DimScenes was called since this function was last called. For the renderer.
bool TakeDimmed();
/// Sets the size of the drawn picture if there is no window; the program's options tell it.
void SetSize(int width, int height);

/// Uses as much of a window as suits the widgets: in a window that is too narrow for them, bars lie above and below.
void FitInto(int windowWidth, int windowHeight);
/// The height of each of the two bars, in pixels.
int BarHeight();

}
