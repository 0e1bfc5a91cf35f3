// The size of what is drawn, in pixels. Points on it count from the bottom left corner.
#pragma once

#include "engine/base/Event.h"

namespace Screen {

int Width();
int Height();
float Aspect();
Event<>& SizeChanged();
/// How fine scenes are drawn before they are stretched over the screen, 0.25 to 1: a coarser one costs less. Widgets
/// stay sharp.
float SceneScale();
void SetSceneScale(float scale);
/// For this frame: what shows of the scenes lies in the dark, where a processor that draws may be half as fine.
void DimScenes();
/// Asked by the renderer, once a frame.
bool TakeDimmed();
/// Without a window, whoever starts the program sets it.
void SetSize(int width, int height);

/// Takes as much of a window as suits the widgets: where it is too narrow for them, bars lie above and below.
void FitInto(int windowWidth, int windowHeight);
/// The height of each of the two bars, in pixels.
int BarHeight();

}
