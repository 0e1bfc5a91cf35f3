/*
 * Turns the plan of an automatic fight into JSON and back. Describe lists the fields for both
 * directions, so TryLoad and Save agree on them.
 */
#include "fight/replay/DeterminismAutoRunPlan.h"

#include "engine/data/JsonRecords.h"
#include "engine/data/Storage.h"

void DeterminismAutoRunPlan::Describe(Fields& f)
{
    // A new setting has to be added here too, or it won't travel through the file.
    MEMBERS(f, status, error, label, p1, p2, inputFile, seed, dumpEvery, armMode, endAfterFrames, skipTutorial, rng, c2,
            c3, fightLiveFrame, captureFrameRate, twoProcess, onDevice, rngSites, synctestDepth, synctestEvery,
            synctestFrom, synctestStopOnFirstMismatch, synctestDeep, synctestSnapshot, synctestIgnoreAnimator,
            rootMotionTable, synctestFastSnapshot, targetFrameRates, deviceStage, waitCloneSeconds, runIds, nextRun,
            inPlay, currentRunId, completedLogs, waitReadySeconds, waitActiveSeconds, waitBootSeconds, waitEndSeconds,
            attempt, maxAttempts, totalRetries, resultFile, captureAtRel, captureFrames, captureDir);
}

Result<DeterminismAutoRunPlan> DeterminismAutoRunPlan::TryLoad()
{
    // The empty failure lets callers tell a missing plan from an unreadable one.
    if (!Storage::Exists(FileName)) return Failure{};
    const Result<std::string> text = Storage::Read(FileName);
    // A read error skips the parsing and gets the same prefix as a parse error below.
    const auto plan = text ? ParseRecord<DeterminismAutoRunPlan>(*text) : Failure{text.Error()};
    return plan ? plan : Failure{"autorun plan unreadable: " + plan.Error()};
}

// Writes the whole record, not just changed fields.
bool DeterminismAutoRunPlan::Save() const { return Storage::Write(FileName, ToJson(*this).WriteIndented()); }
