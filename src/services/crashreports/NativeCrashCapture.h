// Handles crashes that end the program at once: the signal handler writes what is known to the data folder, where the
// next run finds it. It only uses memory and locks that are allowed in a crashing program.
#pragma once

#include "engine/data/DateTime.h"

#include <string>
#include <vector>

namespace NativeCrashCapture {

struct Crash
{
    std::string file; // the file that contained the crash
    DateTime time;
    std::string text;
};

/// Starts to watch this run. Signals that already have a handler, such as a sanitizer's, are left alone. With
/// `withExceptions`, uncaught exceptions are recorded with their message.
void Install(bool withExceptions);
/// Returns the crashes of earlier runs. Must be called before Install.
std::vector<Crash> Find();
/// Ends the watch. Called in a run that ends normally.
void Uninstall();

}
