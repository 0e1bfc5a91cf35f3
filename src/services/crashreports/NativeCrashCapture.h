// Crashes that end the program at once: what can be said of one is written to the data folder on the way out, and the
// next run finds it. It uses memory and locks no more than a crashing program may.
#pragma once

#include "engine/data/DateTime.h"

#include <string>
#include <vector>

namespace NativeCrashCapture {

struct Crash
{
    std::string file; // where it was found
    DateTime time;
    std::string text;
};

/// Begins to watch this run. Whoever watches already, such as a sanitizer, keeps his signals. The flag says whether
/// exceptions that nobody catches are told by their message.
void Install(bool withExceptions);
/// Of earlier runs. Before Install.
std::vector<Crash> Find();
/// In the run that ends as it should.
void Uninstall();

}
