/*
 * Hands a snapshot the roots from which a fight's state is reached. CaptureRoots goes through both
 * fighters, the level, the controllers and input sources, and then the camera, random source and
 * scheduler. Objects are passed whole with CaptureRoot; where only a few members belong to the
 * state, CaptureFields names them. Static members can't be reached through an object, so their
 * classes are passed separately. The text given with each root is its name in messages.
 */
#include "determinism/proof/DeterminismReplayInputController.h"
#include "determinism/proof/DeterminismReplayWire.h"
#include "determinism/proof/RngSiteRecorder.h"
#include "determinism/services/DeterminismMode.h"
#include "determinism/services/FixedStepCoroutines.h"
#include "determinism/services/IDeferredScheduler.h"
#include "determinism/services/IRandomSource.h"
#include "determinism/snapshot/FightState.h"
#include "engine/base/Fields.h"
#include "fight/combat/EnergySystem.h"
#include "fight/combat/HealthManager.h"
#include "fight/engine/CameraScript.h"
#include "fight/engine/ControlsScript.h"
#include "fight/engine/GlobalInfo.h"
#include "fight/engine/HitBoxesScript.h"
#include "fight/engine/KRN.h"
#include "fight/flow/LevelManager.h"
#include "fight/hud/PanelGameQTE.h"
#include "fight/input/KRNController.h"
#include "fight/input/PanelGameInput.h"
#include "fight/moves/AnimatorControl.h"
#include "fight/moves/MoveSetScript.h"
#include "localmp/LocalMpLockstepSpecials.h"
#include "localmp/LocalMpLockstepWire.h"

// Prefers the animator found through the move set's animator control, and falls back to the one on
// the fighter itself if any link of that chain is missing. Returns null without a fighter.
Animator* AnimatorOf(ControlsScript* fighter)
{
    if (!fighter) return nullptr;
    if (fighter->myMoveSetScript && fighter->myMoveSetScript->animatorControl)
        if (auto* animator = fighter->myMoveSetScript->animatorControl->Get<Animator>()) return animator;
    return fighter->Get<Animator>();
}

// At rest: a fighter's physics, character details and information.
static void CaptureFighter(IDeterminismSnapshot& snapshot, const std::string& name, ControlsScript* fighter)
{
    if (!fighter) return;
    // The move set may be null, so it is checked before its animator control is read. CaptureRoot
    // ignores null, so a fighter that lacks one of these parts is still captured with the others.
    MoveSetScript* moveSet = fighter->myMoveSetScript.Get();
    snapshot.CaptureRoot(name, fighter);
    snapshot.CaptureRoot(name + ".moveSet", moveSet);
    snapshot.CaptureRoot(name + ".hitBoxes", fighter->myHitBoxesScript.Get());
    snapshot.CaptureRoot(name + ".animator", moveSet ? moveSet->animatorControl.Get() : nullptr);
    snapshot.CaptureRoot(name + ".figure", AnimatorOf(fighter));
    snapshot.CaptureRoot(name + ".health", fighter->m_healthManager.Get());
}

static void CaptureLevel(IDeterminismSnapshot& snapshot, LevelManager* level)
{
    if (!level) return;
    snapshot.CaptureRoot("energyP1", level->m_playerEnergySystem.Get());
    snapshot.CaptureRoot("energyP2", level->m_opponentEnergySystem.Get());
    snapshot.CaptureRoot("input", level->m_inputHandler.Get());
    // Members are chosen by name in a text, so the compiler doesn't notice if one is renamed: the
    // text must be changed with it.
    snapshot.CaptureFields("level", level, {"lastToeToToePlayTime", "lastSubmissionLoopPlayTime", "m_reversalCount"});
}

/// Looks through the one that notes who draws.
static IRandomSource* FightRng()
{
    // A recorder wraps the real source. Passing the recorder itself would make its own records a
    // part of the fight's state, and rewinding would change them. Only one wrapper is looked
    // through; without a recorder, the cast gives null and the current source is returned as it
    // is.
    auto* recorder = dynamic_cast<RngSiteRecorder*>(DeterminismMode::Rng.get());
    return recorder ? recorder->Inner().get() : DeterminismMode::Rng.get();
}

// At rest: the counters of the story's current fight.
void CaptureRoots(IDeterminismSnapshot& snapshot)
{
    CaptureFighter(snapshot, "p1", KRN::p1ControlsScript.Get());
    CaptureFighter(snapshot, "p2", KRN::p2ControlsScript.Get());
    CaptureLevel(snapshot, KRN::MyLevelManager.Get());
    KRNController* controller2 = KRN::p2Controller.Get();
    snapshot.CaptureRoot("ctrl1", KRN::p1Controller.Get());
    snapshot.CaptureRoot("ctrl2", controller2);
    snapshot.CaptureRoot("replay1", DeterminismReplayWire::Controller(1));
    snapshot.CaptureRoot("replay2", DeterminismReplayWire::Controller(2));
    snapshot.CaptureRoot("lockstep1", LocalMpLockstepWire::For(1));
    snapshot.CaptureRoot("lockstep2", LocalMpLockstepWire::For(2));
    snapshot.CaptureStatics("inputStatics", StaticsOf<PanelGameInput>());
    snapshot.CaptureStatics("krn", StaticsOf<KRN>());
    // The second controller may be missing, and must be checked here because its CPU controller is
    // read from it. CaptureRoot above needs no such check.
    if (controller2)
        snapshot.CaptureFields(
            "ai2", controller2->GetCpuController(),
            {"m_disableSuperMove", "m_disableSignatureMove", "m_disableSpecialMove", "m_resultCard"});
    snapshot.CaptureStatics("qte", StaticsOf<PanelGameQTE>());
    snapshot.CaptureStatics("g3", StaticsOf<LocalMpLockstepSpecials>());
    snapshot.CaptureFields("krn.config", KRN::config.get(), {"currentRound", "lockInputs", "lockMovements"});
    snapshot.CaptureRoot("camera", KRN::cameraScript.Get());
    snapshot.CaptureRoot("rng", FightRng());
    snapshot.CaptureRoot("scheduler", DeterminismMode::Scheduler.get());
    snapshot.CaptureStatics("fixedStepCoroutines", StaticsOf<FixedStepCoroutines>());
}
