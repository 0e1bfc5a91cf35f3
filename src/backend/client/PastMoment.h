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
    /// Since when the servers' clock hasn't been put back, in seconds since 1970. A time that lies in the future was
    /// noted before that.
    static inline int64_t clockIsRightSince = 0;

    constexpr PastMoment(int64_t told = 0) : m_told(told) {}
    /// Returns the time, but at most the current one.
    operator int64_t() const;
    /// Returns 0 if the clock was ahead. For times that block or hide something until later.
    int64_t IfKnown() const;

private:
    int64_t m_told;
};
