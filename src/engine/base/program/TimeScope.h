// Measures how long a named piece of code takes, from the TimeScope to the end of its block, on any thread. Releases
// don't measure; in developers' builds, a TimeScope costs one check while nothing is recorded.
//
//     TimeScope scope("Hit tests");
#pragma once

#include "engine/base/program/EngineOptions.h"

#include <atomic>
#include <string>
#include <vector>

namespace TimeScopes {

/// Switches recording on or off. Switching it on forgets what was recorded before.
void SetRecording(bool isOn);
inline std::atomic<bool> isRecording = false;

struct Line
{
    std::string name;
    int depth = 0; // number of measured pieces of code around this one
    int count = 0; // how often this piece of code ran in the frame
    double milliseconds = 0.0;
};
/// What took time in the main thread's last frame, in the order in which it happened.
std::vector<Line> LastFrame();
/// Everything recorded, as a JSON text of trace events, which browsers and other viewers show.
std::string Trace();

}

class TimeScope
{
public:
    /// `name` isn't copied, so it must be a literal.
    explicit TimeScope(const char* name)
    {
        if constexpr (Engine::isDevelopmentBuild)
            if (TimeScopes::isRecording) Begin(name);
    }
    ~TimeScope()
    {
        if constexpr (Engine::isDevelopmentBuild)
            if (m_name) End();
    }
    TimeScope(const TimeScope&) = delete;
    TimeScope& operator=(const TimeScope&) = delete;

private:
    void Begin(const char* name);
    void End();
    const char* m_name = nullptr;
    double m_beganAt = 0.0;
};
