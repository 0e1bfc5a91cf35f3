// Starts the engine's systems in their order, runs frames until the game quits, and ends everything.
#pragma once

#include <functional>
#include <string>

struct EngineOptions
{
    bool isHeadless = false;    // no window, no sound, no drawing; everything else is the same
    std::string screenshotPath; // draws off screen and writes the last frame's picture
    int frameCount = 0;         // ends after that many frames, each 1/60 s long so that runs repeat; 0: runs on
    std::string dataFolder;     // where saves and settings go; empty: the user's data folder
    int width = 1280;
    int height = 720;
};

namespace Engine {

/// Whether what only helps developers is part of this program.
inline constexpr bool isDevelopmentBuild = KRAVIX_DEVELOPMENT;

/// False when there can be no window or no drawing, or another game uses the data folder; the log tells which.
[[nodiscard]] bool Start(const EngineOptions& options);
const EngineOptions& Options();
/// Returns the program's exit code.
int Run();
void End();
/// Quits, and once everything has ended the program begins anew, with the arguments it was given.
void Restart();
/// What a system above the engine has to put in order when everything else has ended. From any thread; the last one
/// given runs first.
void AtEnd(std::function<void()> action);

}
