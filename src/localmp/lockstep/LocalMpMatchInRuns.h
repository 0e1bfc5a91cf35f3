// Tells the determinism layer what it needs to know about a match between two devices.
#pragma once

#include "determinism/run/ILockstepMatch.h"

// Implements ILockstepMatch, so that the determinism layer can run a match between two devices
// through this interface. It declares no fields; the answers come from static match, lockstep and
// rollback classes. The groups follow a run: its state, its setup and end, its single steps, and
// running steps again.
class LocalMpMatchInRuns final : public ILockstepMatch
{
public:
    static void Install();

    bool IsRunning() const override;
    bool IsLockstep() const override;
    bool IsOnlyShown() const override;
    TableRoad* Tables() override;

    std::unique_ptr<DeterminismArmFile> CreateArm() override;
    void ShareTimers(FixedStepDeferredScheduler& timers) override;
    int InputDelay() const override;
    Result<void> InstallInputs() override;
    void OnRoundBegins() override;
    std::string FighterFingerprint() override;
    void EndRun(DeterminismRunLog* log) override;

    bool HoldsStep() override;
    void EndStep() override;
    void NoteHash(int rel, uint64_t hash) override;
    HeapObject* Inputs(int player) override;
    const FieldTable* SpecialCards() override;

    bool RollsBack() const override;
    // Stricter than RollsBack: also needs a begun round that isn't over.
    bool MayRunAgain() const override;
    bool IsResimulating() const override;
    bool WantsDeepNotes() const override;
    void OnStepComputed(int rel, const FightStateWriter& writer, int64_t rngDraws) override;
};
