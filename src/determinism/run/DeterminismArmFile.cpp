/*
 * Answers which mode the settings ask for, and lists the members for code that handles them by
 * name.
 */
#include "determinism/run/DeterminismArmFile.h"

#include "engine/base/Fields.h"
#include "engine/data/Text.h"

// A mode that matches none of the three names, such as the default ModeHashOnly, makes all three
// methods return false.
bool DeterminismArmFile::IsRecord() const { return Text::EqualsIgnoringCase(mode, ModeRecord); }
bool DeterminismArmFile::IsReplay() const { return Text::EqualsIgnoringCase(mode, ModeReplay); }
bool DeterminismArmFile::IsLockstep() const { return Text::EqualsIgnoringCase(mode, ModeLockstep); }

void DeterminismArmFile::Describe(Fields& f)
{
    MEMBERS(f, mode, inputFile, seed, dumpEvery, runId, p1Class, p2Class, sticky, rng, c2, c3, rngSites, fightLiveFrame,
            synctestDepth, synctestEvery, synctestFrom, synctestStopOnFirstMismatch, synctestDeep, synctestSnapshot,
            synctestIgnoreAnimator, rootMotionTable, motionTablePlan, synctestFastSnapshot);
}
