#include "backend/client/PastMoment.h"
#include "backend/async/ServerClock.h"

#include <gtest/gtest.h>

TEST(PastMoment, IsOverWhateverTheClockSaidThen)
{
    constexpr int64_t putBack = 7000;
    ServerClock::now = 9000;
    PastMoment::clockIsRightSince = putBack;
    struct Case
    {
        int64_t told, latest, ifKnown;
    };
    for (const auto& [told, latest, ifKnown] : {Case{0, 0, 0},
                                                {6000, 6000, 6000},
                                                {9000, 9000, 9000},
                                                // a time that is up to a minute ahead of the servers' clock is
                                                // accepted, and counts as the current time
                                                {9060, 9000, 9000},
                                                {9061, putBack, 0},
                                                {9'000'000, putBack, 0}}) {
        EXPECT_EQ(PastMoment(told), latest) << told;
        EXPECT_EQ(PastMoment(told).IfKnown(), ifKnown) << told;
    }
    ServerClock::now = 0.0;
    PastMoment::clockIsRightSince = 0;
}
