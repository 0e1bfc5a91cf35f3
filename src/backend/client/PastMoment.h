// When something happened, as the servers told it or the game noted it by their clock, in seconds since 1970; 0: never.
// That clock may have been ahead then, and right again since: a moment never lies ahead of now, whoever reads it.
//
//     if (activity.creationTimeStamp > player.loggedInOn) ShowAsNew(activity);
//     if (now - PastMoment(lastGift).IfKnown() >= day) LetHimGiveAgain();
#pragma once

#include <cstdint>

class PastMoment
{
public:
    /// What lies ahead was written down before.
    static inline int64_t clockIsRightSince = 0;

    constexpr PastMoment(int64_t told = 0) : m_told(told) {}
    /// The latest that it can have been.
    operator int64_t() const;
    /// 0 where the clock was ahead. For what bars or hides something until later.
    int64_t IfKnown() const;

private:
    int64_t m_told;
};
