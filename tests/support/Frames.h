// Runs the game's loop while something outside it works, such as a thread or a server.
#pragma once

#include "engine/scene/Loop.h"

#include <chrono>
#include <thread>

/// Runs frames until the condition holds. Returns false if the time is over before.
template <class Holds> bool RunFramesUntil(Holds holds, double seconds = 30.0)
{
    auto end = std::chrono::steady_clock::now() + std::chrono::duration<double>(seconds);
    for (;;) {
        if (holds()) return true; // asks only once per frame, since the condition may be false again a moment later
        if (std::chrono::steady_clock::now() >= end) return false;
        Loop::Frame(0.001f);
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
}
