/*
 * Pins a random number generator to a known sequence and checks its ranges and its draw count.
 * Seeds are fixed, so even the statistical checks give the same result on every run.
 */
#include "determinism/services/Pcg32RandomSource.h"

#include <gtest/gtest.h>
#include <limits>

TEST(Pcg32RandomSource, DrawsThePublishedSequence)
{
    // Without a second argument the stream is 54, so three ways of seeding must agree. The
    // increment is 2 * 54 + 1 = 109.
    Pcg32RandomSource reset(7), onStream(42, 54);
    reset.Reset(42);
    for (Pcg32RandomSource source : {Pcg32RandomSource(42), onStream, reset}) {
        EXPECT_EQ(source._inc, 109u);
        for (uint32_t expected : {0xa15c02b7u, 0x7b47f409u, 0xba1d3330u, 0x83d2f293u})
            EXPECT_EQ(source.NextUInt32(), expected);
        // Raw numbers aren't counted as draws.
        EXPECT_EQ(source.DrawCount(), 0);
    }
    reset.Reset(0);
    // Seeding with 0 gives (109 + 0) * Multiplier + 109, modulo 2^64.
    EXPECT_EQ(reset._state, 0x9AE4F7499BA72696u);
}

TEST(Pcg32RandomSource, CountsCallsNotSteps)
{
    Pcg32RandomSource source(1);
    uint64_t before = source._state;
    EXPECT_EQ(source.Range(5, 5), 5);
    // A range that is empty or reversed returns its first argument without a step of the
    // generator, yet counts as a call.
    EXPECT_EQ(source.Range(7, 3), 7);
    EXPECT_EQ(source._state, before);
    EXPECT_EQ(source.Range(0, 1), 0);
    EXPECT_EQ(source._state, before * Pcg32RandomSource::Multiplier + 109);
    source.Value();
    source.Range(1.0f, 2.0f);
    EXPECT_EQ(source.DrawCount(), 5);
}

TEST(Pcg32RandomSource, StaysWithinBoundsAndReachesAllOfThem)
{
    Pcg32RandomSource source(3);
    constexpr int lowest = std::numeric_limits<int>::min(), highest = std::numeric_limits<int>::max();
    int dice[6] = {}, negative = 0;
    for (int i = 0; i < 6000; ++i) {
        ++dice[source.Range(10, 16) - 10];
        // The width of this range doesn't fit in an int, so a signed subtraction would overflow.
        negative += source.Range(lowest, highest) < 0;
        float value = source.Value();
        EXPECT_TRUE(0.0f <= value && value < 1.0f);
        float down = source.Range(2.0f, -1.0f); // a range may also begin with its higher end
        EXPECT_TRUE(-1.0f <= down && down <= 2.0f);
    }
    for (int count : dice) EXPECT_NEAR(count, 1000, 150);
    EXPECT_NEAR(negative, 3000, 200);
}
