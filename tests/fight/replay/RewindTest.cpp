// A recorded fight is played back and rewound to earlier steps all the time, which mustn't make any difference.
#include "determinism/proof/DeterminismSyncTest.h"
#include "determinism/run/DeterminismMode.h"
#include "determinism/services/FixedStepCoroutines.h"
#include "determinism/snapshot/DeterminismStateRing.h"
#include "support/ArmedRun.h"
#include "support/ToyFight.h"

#include <gtest/gtest.h>

namespace {

constexpr int frames = 1500, maxDepth = 8;

/// The parts of a fighter that must be restored with earlier steps.
struct Belongings
{
    bool hasChair;
    size_t wounds;
    int routines = FixedStepCoroutines::Running();
    explicit Belongings(const ToyFighter& fighter) : hasChair(!!fighter.chair), wounds(fighter.wounds.size()) {}
};

}

TEST(Rewind, AFightGoesOnTheSameFromEveryStepThatItIsPutBackTo)
{
    Arm(Armed("record"));
    {
        ToyFight fight;
        fight.RunFrames(frames);
        EXPECT_GT(fight.hits(), 50);
        // The fight's hash: it changes with the toy fight, but never with the build or the machine.
        EXPECT_EQ(fight.Hash(), 0x4a6a225a0cf651cau);
    }
    Arm(Armed("replay"));
    ToyFight fight;
    DeterminismStateRing::Reset();
    std::vector<uint64_t> hashes;
    int chairs = 0, wounds = 0, routines = 0;
    for (int i = 0; i < frames; ++i) {
        fight.RunFrames(1);
        hashes.push_back(fight.Hash());
        DeterminismStateRing::Save(i);
        int depth = i % maxDepth + 1;
        if (depth > i) continue;

        Belongings now(*fight.p1);
        ASSERT_TRUE(DeterminismStateRing::Restore(i - depth));
        DeterminismMode::FixedFrame = i - depth;
        Belongings then(*fight.p1);
        chairs += !now.hasChair && then.hasChair;
        wounds += now.wounds < then.wounds;
        routines += now.routines < then.routines;

        DeterminismSyncTest::IsResimulating = true;
        ASSERT_EQ(fight.RunSteps(depth), std::vector(hashes.end() - depth, hashes.end())) << i << " from " << i - depth;
        DeterminismSyncTest::IsResimulating = false;
    }
    // Makes sure that rewinds had enough to restore, such as broken chairs.
    EXPECT_GT(chairs, 10);
    EXPECT_GT(wounds, 10);
    EXPECT_GT(routines, 10);

    DeterminismMode::EndRun("played");
    CompareResult result = DeterminismLogComparer::Compare(LogOf("record"), LogOf("replay"));
    EXPECT_EQ(result.Verdict, CompareVerdict::Identical) << result.Summary(0.02f);
    EXPECT_GT(result.FramesCompared, frames - 20); // steps are compared from the beginning of the round on
    DeterminismStateRing::EndFreeze();
}
