/*
 * Checks motion and rounding helpers against properties that must hold for many inputs, rather
 * than against single results. The motion helpers keep their speed in a variable of the caller, so
 * each run needs its own, starting at zero. The rounding test compares float results with the same
 * calculation in whole numbers.
 */
#include "engine/base/Math.h"
#include "engine/base/Rounding.h"

#include <gtest/gtest.h>

TEST(Math, ASpringComesToRestOnItsTargetWithoutPassingIt)
{
    // The longest step exceeds the smoothing time of 0.3, where a simple integration could
    // overshoot.
    for (float step : {0.001f, 0.02f, 0.5f}) {
        Vec3 place(0.0f), velocity(0.0f), target(3.0f, -2.0f, 0.0f);
        float seconds = 0.0f;
        for (; glm::distance(place, target) > 1e-4f && seconds < 10.0f; seconds += step) {
            Vec3 next = SmoothDamp(place, target, velocity, 0.3f, step);
            EXPECT_LE(glm::length(target - next), glm::length(target - place)) << step;
            // The way starts at the origin, so a negative product would mean that the target was
            // passed.
            EXPECT_GE(glm::dot(target, target - next), 0.0f) << step;
            place = next;
        }
        EXPECT_LT(seconds, 10.0f) << step;
    }
    float velocity = 0.0f;
    float half = 0.0f;
    for (int i = 0; i < 30; ++i) half = SmoothDamp(half, 1.0f, velocity, 0.3f, 0.01f);
    // 30 steps of 0.01 make up the whole 0.3 seconds. A critically damped spring of rate 2 / 0.3
    // has then gone 1 - 3 * exp(-2), about 0.594.
    EXPECT_NEAR(half, 0.59f, 0.03f) << "after its time most of the way is done";
}

TEST(Math, ASwingIsTheSameWhateverTheTimeBetweenFrames)
{
    // a quarter of a second at two swings a second: half a swing
    constexpr float swings = 2.0f, damping = 0.2f, seconds = 0.25f;
    float once = 1.0f, often = 1.0f, speedOnce = 0.0f, speedOften = 0.0f;
    once = SwingTo(once, 0.0f, speedOnce, swings, damping, seconds);
    // 25 steps of 0.01 seconds cover the same time as the single step above.
    for (int i = 0; i < 25; ++i) often = SwingTo(often, 0.0f, speedOften, swings, damping, seconds / 25.0f);
    EXPECT_NEAR(once, often, 1e-4f);
    EXPECT_NEAR(speedOnce, speedOften, 1e-3f);
    EXPECT_LT(often, -0.4f) << "it swings past its target";
    EXPECT_GT(often, -0.6f) << "and less far than it came from";
    for (int i = 0; i < 60; ++i) often = SwingTo(often, 0.0f, speedOften, swings, damping, 0.05f);
    EXPECT_NEAR(often, 0.0f, 0.01f);
}

TEST(Math, AnglesGoTheShorterWayRound)
{
    EXPECT_FLOAT_EQ(AngleBetween(350.0f, 10.0f), 20.0f);
    EXPECT_FLOAT_EQ(AngleBetween(10.0f, 350.0f), -20.0f);
    EXPECT_FLOAT_EQ(AngleBetween(0.0f, 180.0f), 180.0f);
    // Both half turns give +180, so -180 is never the answer here.
    EXPECT_FLOAT_EQ(AngleBetween(0.0f, -180.0f), 180.0f);
    EXPECT_FLOAT_EQ(AngleBetween(-720.0f, 45.0f), 45.0f);
    Vec3 velocity(0.0f);
    // The angle grows past 350 towards 370 instead of falling back to 10.
    EXPECT_GT(SmoothDampAngles({0.0f, 350.0f, 0.0f}, {0.0f, 10.0f, 0.0f}, velocity, 0.3f, 0.02f).y, 350.0f);
}

TEST(Rounding, KnowsWhichWholeNumberIsMeant)
{
    for (int all = 1; all <= 60; ++all)
        for (int taken = 0; taken <= all; ++taken) {
            const float part = static_cast<float>(taken) / static_cast<float>(all);
            // For 1 of 3, the part is 33.3 percent: 33 rounded down and 34 rounded up.
            EXPECT_EQ(RoundDown(part * 100.0f), 100 * taken / all) << taken << " of " << all;
            EXPECT_EQ(RoundUp(part * 100.0f), (100 * taken + all - 1) / all) << taken << " of " << all;
        }
    for (int percent = 1; percent <= 300; ++percent)
        for (int amount = 1; amount <= 10'000; amount += 7) {
            const float all = static_cast<float>(percent) / 100.0f * static_cast<float>(amount);
            // An assertion ends the test at the first mismatch, which keeps these several hundred
            // thousand cases from flooding the output.
            ASSERT_EQ(RoundDown(all), percent * amount / 100) << percent << "% of " << amount;
            ASSERT_EQ(RoundUp(all), (percent * amount + 99) / 100) << percent << "% of " << amount;
        }
    // Above 2^24 a float holds only even whole numbers, so this literal is already 20'000'000. The
    // overload that takes an int keeps the last digit.
    EXPECT_EQ(RoundDown(20'000'001.0f), 20'000'000);
    EXPECT_EQ(RoundDown(-2.5f), -3);
    EXPECT_EQ(RoundDown(20'000'001, 1.0f), 20'000'001);
}
