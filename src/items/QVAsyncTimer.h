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
    /// Corrects an expiry that is more than `longest` seconds away: the clock was ahead when it was set, or is behind
    /// now. The expiry is then `longest` seconds from now. If the clock turns out to have been behind, the old expiry
    /// is restored. Once the player has played on another day by the present clock, the old expiry is forgotten. Call
    /// it now and then. Returns whether anything has changed.
    bool CorrectExpiry(int64_t longest) { return CorrectExpiry(m_TimeInSeconds, m_before, longest); }
    static bool CorrectExpiry(int64_t& end, int64_t& before, int64_t longest);
    /// Returns the seconds left: below 0 after the expiry, 0 if no time is set.
    int64_t UpdateTime();

    void Describe(Fields& f);
};
