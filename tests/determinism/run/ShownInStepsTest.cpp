#include "determinism/run/ShownInSteps.h"
#include "determinism/run/ILockstepMatch.h"

#include <gtest/gtest.h>

TEST(ShownInSteps, IsAsTheStepsHaveItThatRanLast)
{
    struct Guessing : ILockstepMatch
    {
        bool IsResimulating() const override { return isRunningAgain; }
        bool isRunningAgain = false;
    } match;
    ILockstepMatch* usual = std::exchange(DeterminismMode::Match, &match);
    const int before = DeterminismMode::FixedFrame;
    ShownInSteps<char> light;
    const auto set = [&](int frame, char value) {
        DeterminismMode::FixedFrame = frame;
        light.Set(value);
    };
    EXPECT_FALSE(light.TakeIsUndone(0));
    set(10, 'a');
    set(20, 'b');
    EXPECT_TRUE(light.TakeIsUndone(18));
    EXPECT_EQ(*light.Last(), 'a');
    set(30, 'c');
    match.isRunningAgain = true;
    set(29, 'd');
    match.isRunningAgain = false;
    EXPECT_FALSE(light.TakeIsUndone(28)) << "another one stands there by now";
    EXPECT_FALSE(light.TakeIsUndone(30)) << "nothing was set since";
    EXPECT_EQ(*light.Last(), 'd');
    EXPECT_TRUE(light.TakeIsUndone(29));
    EXPECT_EQ(*light.Last(), 'a');
    DeterminismMode::FixedFrame = before;
    DeterminismMode::Match = usual;
}
