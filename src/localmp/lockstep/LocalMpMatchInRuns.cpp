/*
 * Answers the determinism layer's questions about a local match by passing them on. State and
 * inputs come from the match context, the lockstep classes and the stream, while questions about
 * running steps again go to LocalMpRollback. Install must run before DeterminismMode::Match points
 * here.
 */
#include "localmp/lockstep/LocalMpMatchInRuns.h"

#include "determinism/run/DeterminismArmFile.h"
#include "determinism/run/DeterminismMode.h"
#include "determinism/snapshot/FightStateWriter.h"
#include "engine/base/Fields.h"
#include "localmp/LocalMpMatchContext.h"
#include "localmp/diagnosis/LocalMpFightStartTiming.h"
#include "localmp/lockstep/LocalMpCountdownSync.h"
#include "localmp/lockstep/LocalMpLockstep.h"
#include "localmp/lockstep/LocalMpLockstepInputController.h"
#include "localmp/lockstep/LocalMpLockstepSpecials.h"
#include "localmp/lockstep/LocalMpLockstepStream.h"
#include "localmp/lockstep/LocalMpLockstepWire.h"
#include "localmp/lockstep/LocalMpRollback.h"
#include "localmp/session/LocalMpSessionRuntime.h"
#include "localmp/session/LocalMpSessionService.h"

void LocalMpMatchInRuns::Install()
{
    // One static object serves all matches, so the pointer in DeterminismMode stays valid between
    // them.
    static LocalMpMatchInRuns match;
    DeterminismMode::Match = &match;
}

bool LocalMpMatchInRuns::IsRunning() const { return LocalMpMatchContext::IsLocalMpMatch(); }
bool LocalMpMatchInRuns::IsLockstep() const { return LocalMpMatchContext::IsLockstepMatch(); }
bool LocalMpMatchInRuns::IsOnlyShown() const { return LocalMpMatchContext::IsPresenterOrStalled(); }
TableRoad* LocalMpMatchInRuns::Tables() { return LocalMpSessionRuntime::Current(); }

// --- A run in lockstep

std::unique_ptr<DeterminismArmFile> LocalMpMatchInRuns::CreateArm() { return LocalMpLockstep::CreateArm(); }
void LocalMpMatchInRuns::ShareTimers(FixedStepDeferredScheduler& timers) { LocalMpCountdownSync::Attach(timers); }
int LocalMpMatchInRuns::InputDelay() const { return LocalMpMatchContext::LockstepInputDelay(); }

Result<void> LocalMpMatchInRuns::InstallInputs() { return LocalMpLockstep::InstallInputs(); }

void LocalMpMatchInRuns::OnRoundBegins()
{
    // Runs before the fighters are noted, so the notes describe the state that it leaves.
    LocalMpLockstep::CanonicalizeAtRoundStart();
    LocalMpLockstep::NoteFightersAtRoundStart();
    LocalMpFightStartTiming::NoteRoundBegan();
}

std::string LocalMpMatchInRuns::FighterFingerprint() { return LocalMpLockstep::FighterFingerprint(); }

void LocalMpMatchInRuns::EndRun(DeterminismRunLog* log) { LocalMpLockstep::EndInputs(log); }

// --- Its steps

bool LocalMpMatchInRuns::HoldsStep() { return LocalMpLockstepStream::HoldsFixedStep(); }
void LocalMpMatchInRuns::EndStep() { LocalMpLockstepSpecials::ClearLeftSpecialCards(); }
void LocalMpMatchInRuns::NoteHash(int rel, uint64_t hash) { LocalMpLockstepStream::NoteLocalHash(rel, hash); }
// Null while the lockstep controllers aren't installed, so callers have to check it.
HeapObject* LocalMpMatchInRuns::Inputs(int player) { return LocalMpLockstepWire::For(player); }
const FieldTable* LocalMpMatchInRuns::SpecialCards() { return &StaticsOf<LocalMpLockstepSpecials>(); }

// --- Rolling back

bool LocalMpMatchInRuns::RollsBack() const { return LocalMpRollback::IsActive(); }
bool LocalMpMatchInRuns::MayRunAgain() const
{
    // Step 0 is excluded because LocalMpRollback keeps records from step 1 on; after the round is
    // over, no step may change any more.
    return RollsBack() && DeterminismMode::SinceRoundBegan() >= 1 && !LocalMpLockstepStream::RoundOver();
}
bool LocalMpMatchInRuns::IsResimulating() const { return LocalMpRollback::IsResimulating(); }
bool LocalMpMatchInRuns::WantsDeepNotes() const { return LocalMpRollback::WantsDeepNotes(); }

// The step number counts from the round's beginning: if that was fixed frame 500, frame 512 is
// step 12. The comparison looks at the noted inputs and the full dump; OnStepEnd then stores hash
// and draws, may save the state, and finalizes the step if its inputs were not predicted and all
// earlier steps are final.
void LocalMpMatchInRuns::OnStepComputed(int rel, const FightStateWriter& writer, int64_t rngDraws)
{
    LocalMpRollback::CompareForcedRun(rel, writer);
    LocalMpRollback::OnStepEnd(rel, writer.Hash(), rngDraws);
}
