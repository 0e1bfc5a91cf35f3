// What a run does around each fixed step of the fight, and the hash of its state after each.
#include "determinism/proof/DeterminismRunLog.h"
#include "determinism/proof/DeterminismSyncTest.h"
#include "determinism/run/DeterminismRun.h"
#include "determinism/run/IDeterministicFight.h"
#include "determinism/run/ILockstepMatch.h"
#include "determinism/run/RunFailures.h"
#include "determinism/services/FixedStepCoroutines.h"
#include "determinism/services/FixedStepDeferredScheduler.h"
#include "determinism/services/IRandomSource.h"

#include <algorithm>
#include <iterator>

bool DeterminismMode::HoldsFixedStep()
{
    bool holds = false;
    if (IsLockstep()) EndRunOnFailure("lockstep hold threw", [&] { holds = Match->HoldsStep(); });
    if (IsActive && !IsResimulating()) MakeDelayedReports();
    return holds && IsActive;
}

/// Makes the reports that had to wait until their step was final.
void DeterminismMode::MakeDelayedReports()
{
    auto& all = _run->uncertain;
    const auto isCertain = [](const auto& one) { return one.first <= _run->certainThrough; };
    const auto later = std::ranges::find_if_not(all, isCertain);
    const std::vector certain(std::make_move_iterator(all.begin()), std::make_move_iterator(later));
    all.erase(all.begin(), later);
    for (const auto& [frame, tell] : certain) tell();
}

void DeterminismMode::OnFixedStepBegin()
{
    if (!IsActive) return;
    DeterminismSyncTest::BetweenStepsBeforeStep(FixedFrame, RoundBeganAt);
    ++FixedFrame;
    InFixedStep = true;
    if (!DrivesRenderTickers) return;
    EndRunOnFailure("fixed-step tickers threw", [] {
        // These actions may end the run, so this keeps its object and its scheduler alive.
        const std::shared_ptr<DeterminismRun> run = _run;
        const std::shared_ptr<IDeferredScheduler> scheduler = Scheduler;
        FixedStepScheduler()->Tick(FixedFrame);
        if (_run == run) FixedStepCoroutines::Tick(FixedFrame);
        if (_run == run) Fight->BeginStep();
    });
}

void DeterminismMode::OnFixedStepEnd()
{
    InFixedStep = false;
    if (!IsActive) return;
    EndRunOnFailure("fixed-step hashing threw", [] {
        const std::shared_ptr<DeterminismRun> run = _run;
        // The step isn't complete yet: these two calls do the rest, before its state is saved below. They may end the
        // run.
        Match->EndStep();
        if (_run == run) Fight->EndStep();
        if (_run != run) return;
        if (Match->RollsBack() && SinceRoundBegan() >= 1)
            PassToLinkedMatch(SinceRoundBegan());
        else if (!DeterminismSyncTest::IsResimulating)
            WriteFrame();
        DeterminismSyncTest::BetweenStepsAfterStep(FixedFrame, RoundBeganAt);
    });
}

void DeterminismMode::FillWriter(FightStateWriter& writer)
{
    writer.Reset();
    Fight->WriteState(writer);
    writer.Add("rngDraws", Rng->DrawCount());
    writer.Add("F", IsLockstep() && RoundBeganAt >= 0 ? SinceRoundBegan() : FixedFrame);
}

void DeterminismMode::WriteFrame()
{
    FightStateWriter& writer = _run->writer;
    FillWriter(writer);
    WriteHash(FixedFrame, writer.Hash(), Rng->DrawCount());
    const int frame = RoundBeganAt < 0 ? FixedFrame : SinceRoundBegan();
    if (frame % _run->DumpEvery() == 0) _run->log->WriteDump(FixedFrame, writer);
    DeterminismSyncTest::OnStepEnd(FixedFrame, RoundBeganAt, writer);
}

void DeterminismMode::WriteHash(int frame, uint64_t hash, int64_t rngDraws)
{
    _run->lastHash = hash;
    _run->log->WriteHash(frame, hash, rngDraws);
    if (IsLockstep() && RoundBeganAt >= 0) Match->NoteHash(frame - RoundBeganAt, hash);
}

/// Gives the step's values to the match between two devices. If the other device's input comes late, the step runs
/// again; when it is final, the match calls EmitFrameHash.
void DeterminismMode::PassToLinkedMatch(int rel)
{
    FightStateWriter& writer = _run->writer;
    FillWriter(writer);
    KeepRollbackDump(rel);
    Match->OnStepComputed(rel, writer, Rng->DrawCount());
}

void DeterminismMode::KeepRollbackDump(int rel)
{
    constexpr size_t maxKept = 64;
    if (rel % _run->DumpEvery() != 0) return;
    if (_run->rollbackDumps.size() > maxKept) _run->rollbackDumps.clear();
    std::string& dump = _run->rollbackDumps[rel];
    dump.clear();
    _run->writer.WriteDump(dump);
}

void DeterminismMode::EmitFrameHash(int frame, uint64_t hash, int64_t rngDraws)
{
    if (!IsActive) return;
    WriteHash(frame, hash, rngDraws);
    _run->certainThrough = frame;
    if (RoundBeganAt < 0) return;
    if (auto dump = _run->rollbackDumps.extract(frame - RoundBeganAt)) _run->log->WriteDumpText(frame, dump.mapped());
}

void DeterminismMode::RollbackSetFixedFrame(int frame)
{
    if (!IsActive || !Match->RollsBack()) return;
    FixedFrame = frame;
    const int last = std::max(frame, _run->certainThrough);
    std::erase_if(_run->uncertain, [=](const auto& one) { return one.first > last; });
    for (auto& [what, all] : _run->shown)
        for (DeterminismRun::Shown& one : all) one.isGuess |= one.frame > frame;
}
void DeterminismMode::SyncTestSetFixedFrame(int frame)
{
    if (IsActive && DeterminismSyncTest::IsOn) FixedFrame = frame;
}
void DeterminismMode::SyncTestFillWriter(FightStateWriter& writer)
{
    if (IsActive)
        FillWriter(writer);
    else
        writer.Reset();
}
