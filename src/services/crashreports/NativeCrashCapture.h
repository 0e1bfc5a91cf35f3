// Handles crashes that end the program at once: the signal handler writes what is known to the data folder, where the
// game finds it at its next start. It only uses memory and locks that are allowed in a crashing program.
#pragma once

#include "engine/data/DateTime.h"

#include <string>
#include <vector>

namespace NativeCrashCapture {

struct Crash
{
    std::string file; // the file into which the crash was written when it happened
    DateTime time;
    std::string text;
};

/// Starts to watch this program for crashes. Signals that already have a handler, such as a sanitizer's, are left
/// alone. With `withExceptions`, uncaught exceptions are recorded with their message.
void Install(bool withExceptions);
/// Returns the crashes that ended the game before this start. Must be called before Install.
std::vector<Crash> Find();
/// Stops watching for crashes. Called when the game ends normally.
void Uninstall();

}
