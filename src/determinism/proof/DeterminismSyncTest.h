// Tests that saved states are complete: after a replayed step, restores the state of some steps ago, runs these steps
// again and compares the results. Two smaller checks find what changes between two steps, and what has changed after
// the late input of another device has made steps run again.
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
    static constexpr int MaxDepth = 8; // the test goes back by at most so many steps

    static inline bool IsOn = false;
    static inline bool IsResimulating = false; // true while the test runs steps again

    /// Switches the test on if `arm` asks for it: the file in which a developer says how the fight is to run. Both
    /// parameters may be null.
    static void Configure(const DeterminismArmFile* arm, DeterminismRunLog* log);
    static void Reset();
    static void OnStepEnd(int fixedFrame, int roundBeganAt, const FightStateWriter& frameWriter);
    /// Returns what the test has found, for the log at the end of a run.
    static std::string Describe();

    // If a file with this name exists, another check is on: it writes down what changes between two steps, where
    // nothing should change. "every=10" in the file sets the number of steps between two checks.
    static constexpr const char* BetweenStepsFileName = "localmp-lockstep-betweensteps.on";
    static void BetweenStepsAfterStep(int fixedFrame, int roundBeganAt);
    static void BetweenStepsBeforeStep(int lastFixedFrame, int roundBeganAt);
    static std::string BetweenStepsDescribe();

    // These two are for matches between two devices, where the last steps run again when an input comes late. DiagWalkA
    // stores the fight's state before they run again. Afterwards, DiagWalkBDiff returns the first value that has become
    // different.
    static void DiagWalkA(int fixedFrame, int roundBeganAt);
    static std::optional<std::string> DiagWalkBDiff(int fixedFrame, int roundBeganAt, bool hashDiffers = false,
                                                    std::string_view tag = {});
};
