// When something of the player's expires, and how long that was away when last looked at.
#pragma once

#include <cstdint>

class Fields;

class QVAsyncTimer
{
public:
    int64_t m_TimeInSeconds = -1; // by the game's clock; -1: it isn't set
    int64_t m_TimeLeftInSeconds = 0;

    /// Never, where it isn't set.
    bool IsExpired() const;
    /// Returns the seconds left: below 0 once it has expired, 0 where it isn't set.
    int64_t UpdateTime();

    void Describe(Fields& f);
};
