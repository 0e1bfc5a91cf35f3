// Tests that saved states are complete: after a replayed step, restores the state of some steps ago, runs these steps
// again and compares the results. Two smaller checks find what changes between two steps, and what a rollback restored
// differently.
#pragma once

#include <optional>
#include <string>
#include <string_view>

class DeterminismRunLog;
class FightStateWriter;
struct DeterminismArmFile;

class DeterminismSyncTest
{
public:
    static constexpr int MaxDepth = 8; // steps run again at most

    static inline bool IsOn = false;
    static inline bool IsResimulating = false; // whether the test is running steps again

    /// Does nothing unless the arm file, which says how to run the fight, asks for the test. Both parameters may be
    /// null.
    static void Configure(const DeterminismArmFile* arm, DeterminismRunLog* log);
    static void Reset();
    static void OnStepEnd(int fixedFrame, int roundBeganAt, const FightStateWriter& frameWriter);
    /// Returns what the test has found, for the log at the end of a run.
    static std::string Describe();

    // A file of this name switches on a check, which writes down what changes between two steps, where nothing should.
    // "every=10" in the file sets the number of steps between two checks.
    static constexpr const char* BetweenStepsFileName = "localmp-lockstep-betweensteps.on";
    static void BetweenStepsAfterStep(int fixedFrame, int roundBeganAt);
    static void BetweenStepsBeforeStep(int lastFixedFrame, int roundBeganAt);
    static std::string BetweenStepsDescribe();

    // For a test of rollbacks: stores the fight's state before a rollback, so that DiagWalkBDiff can return the first
    // value that differs after the steps were run again.
    static void DiagWalkA(int fixedFrame, int roundBeganAt);
    static std::optional<std::string> DiagWalkBDiff(int fixedFrame, int roundBeganAt, bool hashDiffers = false,
                                                    std::string_view tag = {});
};
