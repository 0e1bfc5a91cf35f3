// The game's window and its drawing context. If the game only writes pictures, it draws off screen. If it is headless,
// it has neither.
#pragma once

#include "engine/base/Event.h"
#include "engine/base/Math.h"

#include <string>

struct EngineOptions;

namespace Window {

[[nodiscard]] bool Open(const EngineOptions& options);
/// Whether Open has failed because the graphics driver lacks what the game needs.
bool LacksDriver();
void Close();
/// Shows what was drawn since the last call.
void Present();
/// Writes what was drawn since the last Present as a png file.
[[nodiscard]] bool SavePicture(const std::string& path);

/// Whether OpenGL can be used. If not, textures and meshes only know their sizes.
bool CanDraw();
/// Whether the processor draws by itself, where samples and blended texels cost many times as much.
bool IsSoftwareDrawn();

/// Raised for every event of the window system, at the start of a frame: a `const SDL_Event*`, valid during the call.
Event<const void*>& SystemEvent();
/// The number of screen pixels per point. System events give mouse positions in points, from the top left.
float PixelsPerPoint();
/// Begins or ends the reading of typed text. While text is expected, some systems show an on-screen keyboard, and input
/// methods, such as those for Chinese, keep the keys that they make words of.
void ExpectText(bool isExpected);
/// Tells input methods where typed text appears, in pixels from the bottom left: they offer their words below.
void PlaceText(Vec2 pixels);
bool ShowsKeyboard();
/// Shows or hides the mouse's arrow over the window.
void ShowArrow(bool isShown);
/// How many frames a second the game wants at most; 0: as many as the display shows.
int TargetFrameRate();
void SetTargetFrameRate(int perSecond);
/// Whether each frame waits for the display. If not, only the target frame rate holds frames back.
bool IsSynced();
void SetSynced(bool isSynced);
/// If a frame takes less time than this, the loop sleeps for the rest.
double ShortestFrameSeconds();

}
