// Makes the next fight a run that can be repeated exactly, and reads its log afterwards.
//
//     Arm(Armed("record"));
//     ToyFight fight;
//     fight.RunFrames(600);
//     EXPECT_TRUE(LogOf("record").HasFooter);
#pragma once

#include "determinism/proof/DeterminismLogComparer.h"
#include "determinism/run/DeterminismArming.h"

#include <gtest/gtest.h>

/// Settings for a run that is recorded or replayed: both use the same file. Both fighters may act from the first moment
/// on.
inline DeterminismArmFile Armed(const std::string& mode, const std::string& runId)
{
    DeterminismArmFile arm;
    arm.mode = mode;
    arm.runId = runId;
    arm.inputFile = "inputs.txt";
    arm.fightLiveFrame = 5;
    return arm;
}
inline DeterminismArmFile Armed(const std::string& mode) { return Armed(mode, mode); }
/// Settings for a run that goes back by 1 to 8 steps after each step, and runs them again.
inline DeterminismArmFile ArmedWithSyncTest(const std::string& mode)
{
    DeterminismArmFile arm = Armed(mode);
    arm.synctestDepth = -1;
    arm.synctestIgnoreAnimator = false;
    return arm;
}

inline void Arm(const DeterminismArmFile& arm) { ASSERT_TRUE(DeterminismArming::Save(arm)); }

inline std::string PathOfLog(const std::string& runId)
{
    return DeterminismArming::PathFor("determinism-" + runId + ".log");
}
inline RunLogData LogOf(const std::string& runId) { return *DeterminismLogComparer::ParseFile(PathOfLog(runId)); }
