// What a run does around each fixed step of the fight, and the hash of its state after each.
#include "determinism/proof/DeterminismRunLog.h"
#include "determinism/proof/DeterminismSyncTest.h"
#include "determinism/services/DeterminismRun.h"
#include "determinism/services/FixedStepCoroutines.h"
#include "determinism/services/FixedStepDeferredScheduler.h"
#include "determinism/services/IRandomSource.h"
#include "engine/scene/SceneObject.h"
#include "fight/combat/EnergySystem.h"
#include "fight/combat/HealthManager.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/GlobalInfo.h"
#include "fight/engine/KRN.h"
#include "fight/flow/LevelManager.h"
#include "fight/input/PanelGameInput.h"
#include "fight/moves/AnimatorControl.h"
#include "fight/moves/MoveSetScript.h"
#include "localmp/LocalMpLockstepSpecials.h"
#include "localmp/LocalMpLockstepStream.h"
#include "localmp/LocalMpPropClock.h"
#include "localmp/LocalMpRollback.h"
#include "services/logging/GameLog.h"

namespace {

std::array<Ref<ControlsScript>, 2> Fighters() { return {KRN::p1ControlsScript, KRN::p2ControlsScript}; }

// Returns null while a fighter or its move set script is missing. ApplyAnimationPolicyIfNeeded
// takes that as "not yet" and tries again on the next step.
Ref<AnimatorControl> WrapperOf(const Ref<ControlsScript>& fighter)
{
    return fighter && fighter->myMoveSetScript ? fighter->myMoveSetScript->animatorControl : nullptr;
}

template <class T> void Tick(const Ref<T>& system)
{
    if (system) system->DeterminismFixedTick();
}

void WriteFighter(FightStateWriter& writer, const std::string& prefix, const Ref<ControlsScript>& fighter)
{
    // Presence goes in first, so a missing fighter still leaves a mark in the state and its hash.
    writer.Add(prefix + ".present", static_cast<bool>(fighter));
    if (fighter) fighter->DeterminismWriteState(writer, prefix);
}

}

bool DeterminismMode::HoldsFixedStep()
{
    // Stays false if the stream throws. The last line asks IsActive again because EndRunOnFailure
    // may just have ended the run, and without a run nothing may hold the step.
    bool holds = false;
    if (IsLockstep()) EndRunOnFailure("lockstep hold threw", [&] { holds = LocalMpLockstepStream::HoldsFixedStep(); });
    return holds && IsActive;
}

void DeterminismMode::OnFixedStepBegin()
{
    if (!IsActive) return;
    // Comes before the increment, so the sync test still sees the number of the last finished
    // step.
    DeterminismSyncTest::BetweenStepsBeforeStep(FixedFrame, RoundBeganAt);
    ++FixedFrame;
    InFixedStep = true;
    if (!DrivesRenderTickers) return;
    EndRunOnFailure("fixed-step tickers threw", [] {
        // What they do may end the run.
        const std::shared_ptr<DeterminismRun> run = _run;
        // Keeps the scheduler alive while its own Tick runs, even if an action in it ends the run
        // and Scheduler is replaced.
        const std::shared_ptr<IDeferredScheduler> scheduler = Scheduler;
        FixedStepScheduler()->Tick(FixedFrame);
        // Comparing pointers, instead of asking IsActive, also notices when an action has ended
        // this run and begun another. The order of delayed actions, routines, animators and fight
        // systems is part of the result of a step, so it must stay the same.
        if (_run == run) FixedStepCoroutines::Tick(FixedFrame);
        if (_run != run) return;
        ApplyAnimationPolicyIfNeeded();
        TickRenderFrameSystems();
    });
}

// Ticks energy, level, input and then health, in this order on every step. A system that doesn't
// exist at the moment is skipped.
void DeterminismMode::TickRenderFrameSystems()
{
    if (const Ref<LevelManager> level = KRN::MyLevelManager) {
        Tick(level->m_playerEnergySystem);
        Tick(level->m_opponentEnergySystem);
        Tick(level);
        Tick(level->m_inputHandler);
    }
    for (const Ref<ControlsScript>& fighter : Fighters())
        if (fighter) Tick(fighter->m_healthManager);
}

/// From the first step on which both fighters can move, the simulation moves their clips.
void DeterminismMode::ApplyAnimationPolicyIfNeeded()
{
    if (_run->steppedAnimators) return;
    // Both fighters are collected before either is changed. If the second has no wrapper yet, the
    // return leaves the first as it was, and its saved wasStepped can't be spoilt by a half-done
    // attempt.
    std::array<DeterminismRun::SteppedAnimator, 2> stepped;
    for (size_t i = 0; i < stepped.size(); ++i) {
        Ref<AnimatorControl> wrapper = WrapperOf(Fighters()[i]);
        if (!wrapper) return;
        stepped[i] = {wrapper, wrapper->overrideAnimatorUpdate};
    }
    for (DeterminismRun::SteppedAnimator& one : stepped) one.wrapper->overrideAnimatorUpdate = true;
    // From here on the check at the top ends this method early, and RestoreAnimationPolicy knows
    // what to put back.
    _run->steppedAnimators = stepped;
    auto text = [](bool value) { return value ? "True" : "False"; };
    _run->log->WriteNote("animatorPolicy", "sim-stepped@F" + std::to_string(FixedFrame) + " overrideWas=" +
                                               text(stepped[0].wasStepped) + "/" + text(stepped[1].wasStepped));
}

// Undoes ApplyAnimationPolicyIfNeeded and does nothing if that never took effect. It reads the
// saved values from _run, so it must be called while the run still exists.
void DeterminismMode::RestoreAnimationPolicy()
{
    if (!_run->steppedAnimators) return;
    for (size_t i = 0; i < 2; ++i) {
        const Ref<ControlsScript> fighter = Fighters()[i];
        if (!fighter) continue;
        const DeterminismRun::SteppedAnimator& before = (*_run->steppedAnimators)[i];
        const Ref<AnimatorControl> wrapper = WrapperOf(fighter);
        // Only the very wrapper that was already stepped before the run stays so. One that was
        // replaced during the run goes back to false.
        const bool staysStepped = wrapper && wrapper == before.wrapper && before.wasStepped;
        if (wrapper) wrapper->overrideAnimatorUpdate = staysStepped;
        if (staysStepped) continue;
        // Without a wrapper the animator is looked for on the fighter's character instead, so that
        // the clips move again in either case.
        const SceneObject* figure = wrapper ? &wrapper->Object() : fighter->character.Get();
        if (Animator* animator = figure ? figure->Get<Animator>() : nullptr) animator->SetEnabled(true);
    }
}

void DeterminismMode::OnFixedStepEnd()
{
    // Cleared before the check of IsActive, so the flag doesn't stay set when the run ended in the
    // middle of the step.
    InFixedStep = false;
    if (!IsActive) return;
    EndRunOnFailure("fixed-step hashing threw", [] {
        // First everything that belongs to the step: its state is saved below.
        LocalMpLockstepSpecials::ClearLeftSpecialCards();
        if (FixedStepCoroutines::IsOn)
            for (const Ref<ControlsScript>& fighter : Fighters())
                if (fighter) fighter->DeterminismEndOfStep();
        // From the first step after the round began, a rollback session gets the state and reports
        // the hash later through EmitFrameHash. Otherwise the frame is written at once, except
        // when the sync test is repeating a step, which would log it twice.
        if (LocalMpRollback::IsActive() && SinceRoundBegan() >= 1)
            HandToRollback(SinceRoundBegan());
        else if (!DeterminismSyncTest::IsResimulating)
            WriteFrame();
        DeterminismSyncTest::BetweenStepsAfterStep(FixedFrame, RoundBeganAt);
    });
    // Has its own handler, outside EndRunOnFailure: a failing prop clock is only logged and
    // doesn't end the run. It also ticks when the hashing above has just ended the run.
    try {
        LocalMpPropClock::Tick();
    } catch (const std::exception& failure) {
        GameLog::Error(std::string("[DET] prop clock tick threw: ") + failure.what());
    }
}

void DeterminismMode::FillWriter(FightStateWriter& writer)
{
    writer.Reset();
    WriteFighter(writer, "p1", KRN::p1ControlsScript);
    WriteFighter(writer, "p2", KRN::p2ControlsScript);
    writer.Add("timer", KRN::timer);
    writer.Add("round", KRN::config ? KRN::config->currentRound : -1);
    writer.Add("rngDraws", Rng->DrawCount());
    // Lockstep counts from the round's start, so devices that began the round at different fixed
    // frames still agree. With FixedFrame 500 and RoundBeganAt 380, F is 120.
    writer.Add("F", IsLockstep() && RoundBeganAt >= 0 ? SinceRoundBegan() : FixedFrame);
}

void DeterminismMode::WriteFrame()
{
    FightStateWriter& writer = _run->writer;
    FillWriter(writer);
    WriteHash(FixedFrame, writer.Hash(), Rng->DrawCount());
    // Counts dumps from the round's start once there is a round. With DumpEvery() at 25, frames 50
    // and 75 get a full dump and frame 51 only its hash.
    const int frame = RoundBeganAt < 0 ? FixedFrame : SinceRoundBegan();
    if (frame % _run->DumpEvery() == 0) _run->log->WriteDump(FixedFrame, writer);
    if (_run->recorder) _run->recorder->Capture(FixedFrame);
    DeterminismSyncTest::OnStepEnd(FixedFrame, RoundBeganAt, writer);
}

void DeterminismMode::WriteHash(int frame, uint64_t hash, int64_t rngDraws)
{
    _run->lastHash = hash;
    _run->log->WriteHash(frame, hash, rngDraws);
    // The stream gets the frame relative to the round, and no hashes from before the round.
    if (IsLockstep() && RoundBeganAt >= 0) LocalMpLockstepStream::NoteLocalHash(frame - RoundBeganAt, hash);
}

/// The rollback layer tells when the frame is final, see EmitFrameHash.
void DeterminismMode::HandToRollback(int rel)
{
    FightStateWriter& writer = _run->writer;
    // Filled once here. The dump, the comparison and the hash below all read this same state.
    FillWriter(writer);
    KeepRollbackDump(rel);
    LocalMpRollback::CompareForcedRun(rel, writer);
    LocalMpRollback::OnStepEnd(rel, writer.Hash(), Rng->DrawCount());
}

void DeterminismMode::KeepRollbackDump(int rel)
{
    constexpr size_t maxKept = 64;
    if (rel % _run->DumpEvery() != 0) return;
    // Tested before the insertion, so the map can reach 65 dumps. The next one then empties it and
    // starts again with a single entry.
    if (_run->rollbackDumps.size() > maxKept) _run->rollbackDumps.clear();
    std::string& dump = _run->rollbackDumps[rel];
    // A step that runs again after a rewind replaces the dump of its earlier run.
    dump.clear();
    _run->writer.WriteDump(dump);
}

void DeterminismMode::EmitFrameHash(int frame, uint64_t hash, int64_t rngDraws)
{
    if (!IsActive) return;
    WriteHash(frame, hash, rngDraws);
    if (RoundBeganAt < 0) return;
    // Dumps are keyed by frames since the round began, so frame 500 of a round begun at 375 looks
    // for key 125. Extracting removes the entry, so each dump is logged once; the handle is empty
    // if none was kept.
    if (auto dump = _run->rollbackDumps.extract(frame - RoundBeganAt)) _run->log->WriteDumpText(frame, dump.mapped());
}

void DeterminismMode::RollbackSetFixedFrame(int frame)
{
    if (IsActive && LocalMpRollback::IsActive()) FixedFrame = frame;
}
void DeterminismMode::SyncTestSetFixedFrame(int frame)
{
    if (IsActive && DeterminismSyncTest::IsOn) FixedFrame = frame;
}
// Without a run the writer is emptied, so the caller never reads the state of an earlier step.
void DeterminismMode::SyncTestFillWriter(FightStateWriter& writer)
{
    if (IsActive)
        FillWriter(writer);
    else
        writer.Reset();
}
