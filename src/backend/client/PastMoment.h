// A time in the past in seconds since 1970, as the servers told it or as the game noted it by their clock; 0: never.
// That clock may have been ahead, so reading the value never gives a time in the future.
//
//     if (activity.creationTimeStamp > player.loggedInOn) ShowAsNew(activity);
//     if (now - PastMoment(lastGift).IfKnown() >= day) LetPlayerGiveAgain();
#pragma once

#include <cstdint>

class PastMoment
{
public:
    /// When the servers' clock was last put back, in seconds since 1970. Before that, it was ahead, so the game may
    /// have noted times that are still in the future.
    static inline int64_t clockIsRightSince = 0;

    constexpr PastMoment(int64_t told = 0) : m_told(told) {}
    /// Returns the time, but at most the current one.
    operator int64_t() const;
    /// Returns the time, or 0 if it lies in the future because the clock was ahead. Use this if something stays blocked
    /// or hidden until some time after this one.
    int64_t IfKnown() const;

private:
    int64_t m_told;
};
