// A time in the past in seconds since 1970, as the servers told it or as the game noted it by their clock; 0: never.
// That clock may have been ahead, so reading the value never gives a time in the future.
//
//     if (activity.creationTimeStamp > player.loggedInOn) ShowAsNew(activity);
//     if (now - PastMoment(lastGift).IfKnown() >= day) LetHimGiveAgain();
#pragma once

#include <cstdint>

class PastMoment
{
public:
    /// When the servers' clock was last put back, in seconds since 1970. Times in the future were noted before that,
    /// while it was ahead.
    static inline int64_t clockIsRightSince = 0;

    constexpr PastMoment(int64_t told = 0) : m_told(told) {}
    /// Returns the time, but at most the current one.
    operator int64_t() const;
    /// Returns the time, or 0 if it lies in the future because the clock was ahead. For times that block or hide
    /// something until later.
    int64_t IfKnown() const;

private:
    int64_t m_told;
};
