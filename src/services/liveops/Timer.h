// A clock that a server has set: its time then, and what has gone by since. Belongs to whoever needs a clock of his
// own.
#pragma once

#include <cstdint>

namespace Internet {

class Timer
{
public:
    /// In milliseconds since 1970, as all times here.
    void StartStopwatch(int64_t serverTimeInMillis);
    /// Small differences come from the way to the server and back.
    bool ShouldUpdate(int64_t currentMillisFromServer) const;
    /// The device's while it isn't set.
    int64_t CurrentMilliSeconds() const;

private:
    int64_t initialServerTime = 0; // 0: none
    double m_startedAt = 0.0;      // in seconds since the program's start
};

}
