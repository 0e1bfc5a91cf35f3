// The time at which something of the player's expires, such as a boost, and how many seconds were left at the last
// update.
#pragma once

#include <cstdint>

class Fields;

class QVAsyncTimer
{
public:
    int64_t m_TimeInSeconds = -1; // the time of the expiry, in seconds of the game's clock; -1: not set
    int64_t m_TimeLeftInSeconds = 0;

    int64_t m_before = -1; // the time of the expiry before Follow corrected it; -1: it wasn't corrected

    /// Whether the time of the expiry has passed; false if none is set.
    bool IsExpired() const;
    /// Corrects an expiry that is further away than `longest` seconds, which happens if the clock was ahead when the
    /// time was set, or is behind now: the expiry is then `longest` seconds from now. If the clock returns to the
    /// earlier time, the old expiry is restored, until another day of play has shown which clock is right. Call it now
    /// and then. Returns whether anything has changed.
    bool Follow(int64_t longest) { return Follow(m_TimeInSeconds, m_before, longest); }
    static bool Follow(int64_t& end, int64_t& before, int64_t longest);
    /// Returns the seconds left: below 0 after the expiry, 0 if no time is set.
    int64_t UpdateTime();

    void Describe(Fields& f);
};
