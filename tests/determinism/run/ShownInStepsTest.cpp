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
    EXPECT_EQ(light.TakeBackUndone(0), std::nullopt);
    set(10, 'a');
    set(20, 'b');
    EXPECT_EQ(light.TakeBackUndone(18), 'a') << "only guessed";
    set(30, 'c');
    match.isRunningAgain = true;
    set(29, 'd');
    match.isRunningAgain = false;
    EXPECT_EQ(light.TakeBackUndone(28), 'd');
    EXPECT_EQ(light.TakeBackUndone(30), 'd') << "nothing was set since";
    EXPECT_EQ(light.TakeBackUndone(29), 'a');
    DeterminismMode::FixedFrame = before;
    DeterminismMode::Match = usual;
}
