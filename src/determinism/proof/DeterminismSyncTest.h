// Goes back a few steps at the end of a replayed step, runs them again and compares: the proof that a fight's saved
// state is whole.
#pragma once

#include <string>

class DeterminismRunLog;
class FightStateWriter;
struct DeterminismArmFile;

// At rest: it is never armed.
class DeterminismSyncTest
{
public:
    static inline bool IsOn = false;
    static inline bool IsResimulating = false; // steps are run again

    static void Configure(const DeterminismArmFile* arm, DeterminismRunLog* log) {}
    static void Reset() {}
    static void OnStepEnd(int fixedFrame, int roundBeganAt, const FightStateWriter& frameWriter) {}
    static std::string Describe() { return "off"; }

    // What changes the fight between two steps is noted.
    static void BetweenStepsBeforeStep(int lastFixedFrame, int roundBeganAt) {}
    static void BetweenStepsAfterStep(int fixedFrame, int roundBeganAt) {}
};
