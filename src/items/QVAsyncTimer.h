// When something of the player's expires, and how long that was away when last looked at.
#pragma once

#include <cstdint>

class Fields;

class QVAsyncTimer
{
public:
    int64_t m_TimeInSeconds = -1; // by the game's clock; -1: it isn't set
    int64_t m_TimeLeftInSeconds = 0;

    int64_t m_before = -1; // its time by the clock that had set it, see Follow

    /// Never, where it isn't set.
    bool IsExpired() const;
    /// To be called now and then for whatever lasts that long: where its end lies further off, the clock was ahead when
    /// it began, or is behind now, and it ends that long from now. If the clock goes back to where it was, so does the
    /// end, until another day of play has told which one is right. Returns whether it has changed.
    bool Follow(int64_t longest) { return Follow(m_TimeInSeconds, m_before, longest); }
    static bool Follow(int64_t& end, int64_t& before, int64_t longest);
    /// Returns the seconds left: below 0 once it has expired, 0 where it isn't set.
    int64_t UpdateTime();

    void Describe(Fields& f);
};
