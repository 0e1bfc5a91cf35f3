/*
 * Passes notes to the current run's log and counts failures in the shared totals. Begin must come
 * first in each run, because it resets the totals and lets the next failure be logged again.
 */
#include "determinism/tables/TableLog.h"

#include "determinism/proof/DeterminismRunLog.h"
#include "engine/base/TypeName.h"
#include "services/logging/GameLog.h"

#include <utility>

// Not owned: the log must live until Begin replaces it.
static DeterminismRunLog* runLog = nullptr;
static bool wasFailureTold = false;

void TableLog::Begin(DeterminismRunLog* log)
{
    runLog = log;
    counts = {};
    wasFailureTold = false;
}

bool TableLog::IsOpen() { return runLog; }
void TableLog::Note(std::string_view kind, std::string_view text)
{
    if (runLog) runLog->WriteNote(kind, text);
}

void TableLog::Fail(const std::string& what, const std::exception& why)
{
    Fail(what + " " + TypeName(typeid(why)) + ": " + why.what());
}

void TableLog::Fail(const std::string& what)
{
    ++counts.bakeFailures;
    if (std::exchange(wasFailureTold, true)) return;
    Note("rootMotion", "FAILED (first, falls back to the live Animator): " + what);
    GameLog::Error("[DET][rootMotion] " + what);
}
