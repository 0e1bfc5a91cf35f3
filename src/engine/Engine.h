// Starts the engine's systems in their order, runs frames until the game quits, and ends everything.
#pragma once

#include <string>

struct EngineOptions
{
    bool isHeadless = false;    // no window, no sound, no drawing; everything else is the same
    std::string screenshotPath; // draws off screen, writes one picture and ends
    int screenshotFrame = 60;   // the frame it shows
    std::string dataFolder;     // where saves and settings go; empty: the user's data folder
    int width = 1280;
    int height = 720;
};

namespace Engine {

void Start(const EngineOptions& options);
const EngineOptions& Options();
/// Returns the program's exit code.
int Run();
void End();

}
