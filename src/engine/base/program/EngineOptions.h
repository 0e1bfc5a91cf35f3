// How this program was started. Every folder may read it.
#pragma once

#include <string>

struct EngineOptions
{
    bool isHeadless = false;    // no window, no sound and no drawing; everything else runs the same
    std::string screenshotPath; // file for the picture of the last frame; if it is set, the game draws without a window
    int pictureEvery = 0;       // how many frames lie between two pictures; 0: only the last frame is drawn
    int firstPicture = 1;       // no such picture shows an earlier frame
    // ends after this many frames, each 1/60 s long, so that the same happens every time; 0: runs until the player
    // quits
    int frameCount = 0;
    std::string dataFolder; // where saves and settings go; empty: the user's data folder
    int width = 1280;
    int height = 720;
    bool isSizeChosen = false; // if not, the window is larger on a large display
};

namespace Engine {

/// Whether this build has the tools for developers.
inline constexpr bool isDevelopmentBuild = KRAVIX_DEVELOPMENT;

/// The options that the engine was started with.
const EngineOptions& Options();
void SetOptions(const EngineOptions& options);

}
