/*
 * Checks that a value set in fixed steps is shown rightly when some steps are run again with other
 * outcomes. The helper set plays one step, and runAgain replays steps between the begin and end
 * events and returns what was shown meanwhile.
 */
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
    // The match and the frame are global, so both are put back at the end for other tests.
    ILockstepMatch* usual = std::exchange(DeterminismMode::Match, &match);
    const int before = DeterminismMode::FixedFrame;
    std::string shown; // the values in the order in which they were shown
    ShownInSteps<char> light([&] { shown += light.Now() ? light.Now() : '-'; });
    const auto set = [&](int frame, char value) {
        DeterminismMode::FixedFrame = frame;
        light.Set(value);
    };
    const auto runAgain = [&](int since, const std::vector<std::pair<int, char>>& steps) {
        shown.clear();
        StepsAgain::OnBeginEvent(since);
        match.isRunningAgain = true;
        // The value after all these steps is what counts: a rerun that sets d and then c shows
        // only c.
        for (const auto& [frame, value] : steps) set(frame, value);
        match.isRunningAgain = false;
        StepsAgain::OnEndEvent();
        return shown;
    };
    set(10, 'a');
    set(20, 'b');
    EXPECT_EQ(shown, "ab");
    EXPECT_EQ(runAgain(18, {{19, 'b'}}), "") << "it is there already";
    EXPECT_EQ(runAgain(18, {}), "a") << "as before the wrong guess";
    EXPECT_EQ(runAgain(19, {{22, 'b'}}), "b") << "it did come, a little later";
    set(30, 'd');
    EXPECT_EQ(runAgain(28, {{28, 'd'}, {29, 'c'}}), "c") << "the other way round";
    EXPECT_EQ(runAgain(30, {}), "") << "nothing was set since";
    set(40, 'c');
    // The c of step 40 is dropped, leaving the one of step 29. The letter is the same, yet it is
    // shown again.
    EXPECT_EQ(runAgain(38, {}), "c") << "that of before, which has had a part of its time";
    EXPECT_EQ(runAgain(5, {}), "-");
    DeterminismMode::FixedFrame = before;
    DeterminismMode::Match = usual;
}
