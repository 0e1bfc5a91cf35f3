// How this program was started: what every folder may ask.
#pragma once

#include <string>

struct EngineOptions
{
    bool isHeadless = false;    // no window, no sound, no drawing; everything else is the same
    std::string screenshotPath; // draws off screen and writes the last frame's picture
    int pictureEvery = 0;       // frames from one picture to the next, until the last; 0: only that one
    int frameCount = 0;         // ends after that many frames, each 1/60 s long so that runs repeat; 0: runs on
    std::string dataFolder;     // where saves and settings go; empty: the user's data folder
    int width = 1280;
    int height = 720;
};

namespace Engine {

/// Whether what only helps developers is part of this program.
inline constexpr bool isDevelopmentBuild = KRAVIX_DEVELOPMENT;

/// The options that the engine was started with.
const EngineOptions& Options();
void SetOptions(const EngineOptions& options);

}
