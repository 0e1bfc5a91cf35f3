// The roots from which the state of a fight can be reached. Their names and order must stay the same in every version,
// since logs with them are compared.
#include "determinism/proof/RngSiteRecorder.h"
#include "determinism/run/DeterminismMode.h"
#include "determinism/run/ILockstepMatch.h"
#include "determinism/services/FixedStepCoroutines.h"
#include "determinism/services/IDeferredScheduler.h"
#include "determinism/services/IRandomSource.h"
#include "determinism/snapshot/FightObjects.h"
#include "determinism/snapshot/IRootCapture.h"
#include "engine/base/Fields.h"
#include "engine/scene/SceneObject.h"
#include "fight/ai/TindraRandomAI.h"
#include "fight/camera/CameraScript.h"
#include "fight/combat/EnergySystem.h"
#include "fight/combat/HealthManager.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/GlobalInfo.h"
#include "fight/engine/KRN.h"
#include "fight/engine/KRNCharacterInfo.h"
#include "fight/episodes/FightBase.h"
#include "fight/flow/LevelManager.h"
#include "fight/flow/QuickTimeEvents.h"
#include "fight/flow/course/LadderMeter.h"
#include "fight/hands/Hands.h"
#include "fight/hands/KRNController.h"
#include "fight/moves/AnimatorControl.h"
#include "fight/moves/MoveSetScript.h"
#include "fight/physics/HeadLookScript.h"
#include "fight/physics/HitBoxesScript.h"
#include "fight/physics/PhysicsScript.h"
#include "fight/replay/DeterminismReplayInputController.h"
#include "fight/replay/DeterminismReplayWire.h"
#include "fight/replay/FightInRuns.h"
#include "game/GameManager.h"

// Captures a fighter and its parts under names with a common prefix, such as "p1.moveSet" or
// "p1.team[1].moveSet". An absent fighter yields no entries at all, while a missing part of a
// present fighter is still passed on as null, under its usual name.
static void CaptureFighter(IRootCapture& state, const std::string& name, ControlsScript* fighter)
{
    if (!fighter) return;
    MoveSetScript* moveSet = fighter->myMoveSetScript.Get();
    state.CaptureRoot(name, fighter);
    state.CaptureRoot(name + ".moveSet", moveSet);
    state.CaptureRoot(name + ".hitBoxes", fighter->myHitBoxesScript.Get());
    // The control is reached through the move set, which may itself be null.
    state.CaptureRoot(name + ".animator", moveSet ? moveSet->animatorControl.Get() : nullptr);
    // Found by the same function as in Figures, so the state and the list of figures refer to the
    // same animator, even if the fighter has no move set.
    state.CaptureRoot(name + ".animator.figure", AnimatorOf(fighter));
    state.CaptureRoot(name + ".health", fighter->m_healthManager.Get());
    state.CaptureRoot(name + ".physics", fighter->myPhysicsScript.Get());
    state.CaptureRoot(name + ".headLook", fighter->headLookScript.Get());
    // Only these fields are taken from the info. They are given as text, so renaming one in its
    // class requires the same change here.
    state.CaptureFields(name + ".info", fighter->myInfo.get(),
                        {"currentLifePoints", "currentGaugePoints", "currentCombatStance"});
}

// Without a level, its three entries are left out. Of the level itself only the listed fields are
// captured; the energy systems are roots of their own.
static void CaptureLevel(IRootCapture& state, LevelManager* level)
{
    if (!level) return;
    state.CaptureRoot("energyP1", level->m_playerEnergySystem.Get());
    state.CaptureRoot("energyP2", level->m_opponentEnergySystem.Get());
    state.CaptureFields("level", level, {"lastToeToToePlayTime", "m_reversalCount", "m_fightStarted"});
}

/// Captures the objects that were added to the ring since the fight began.
static void CaptureObjects(IRootCapture& state)
{
    // The numbers are positions in the list of present objects, not lasting identities. The first
    // component of the second object is "object[1].component[0]"; if the first object goes away,
    // the same component becomes "object[0].component[0]".
    int number = 0;
    for (const SceneObject* object : FightObjects::Present()) {
        const std::string name = "object[" + std::to_string(number++) + "].component";
        for (size_t i = 0; i < object->Components().size(); ++i)
            state.CaptureRoot(name + "[" + std::to_string(i) + "]", object->Components()[i].get());
    }
}

/// The fight's random numbers, without the recorder that may wrap them.
static IRandomSource* FightRng()
{
    // The cast gives null if the source isn't a recorder, and the source itself is then returned.
    // With or without a recorder, "rng" therefore stands for the source that makes the numbers,
    // and runs of both kinds can be compared.
    auto* recorder = dynamic_cast<RngSiteRecorder*>(DeterminismMode::Rng.get());
    return recorder ? recorder->Inner().get() : DeterminismMode::Rng.get();
}

void FightInRuns::CaptureRoots(IRootCapture& state)
{
    // The fighters in the ring come first, as "p1" and "p2", whoever they are at this moment.
    // After a tag the same name therefore leads to another object.
    for (const auto& [name, fighter] : Contestants()) CaptureFighter(state, name, fighter.Get());
    CaptureLevel(state, KRN::MyLevelManager.Get());
    // Takes only the counters and the flag that stops them, not the whole fight.
    state.CaptureFields("fight", GameManager::CurrentFight(), {"m_hitCount", "m_spAttackCount", "m_bStopHitCounter"});
    KRNController* controller2 = KRN::p2Controller.Get();
    state.CaptureRoot("ctrl1", KRN::p1Controller.Get());
    state.CaptureRoot("ctrl2", controller2);
    // Null unless a replay is installed. The replay controllers are roots because they keep state
    // between steps, such as the held actions, which has to go back with the fight.
    state.CaptureRoot("replay1", DeterminismReplayWire::Controller(1));
    state.CaptureRoot("replay2", DeterminismReplayWire::Controller(2));
    // Match is used without a test here and below, so it must be set before the state is captured.
    state.CaptureRoot("lockstep1", DeterminismMode::Match->Inputs(1));
    state.CaptureRoot("lockstep2", DeterminismMode::Match->Inputs(2));
    state.CaptureStatics("inputStatics", StaticsOf<Hands>());
    state.CaptureStatics("krn", StaticsOf<KRN>());
    state.CaptureStatics("qte", StaticsOf<QuickTimeEvents>());
    state.CaptureStatics("ladder", StaticsOf<LadderMeter>());
    // This entry exists only if the match supplies a table for it, so its absence is not an error.
    if (const FieldTable* specialCards = DeterminismMode::Match->SpecialCards())
        state.CaptureStatics("g3", *specialCards);
    state.CaptureFields("krn.config", KRN::config.get(),
                        {"currentRound", "lockInputs", "lockMovements", "player1Character", "player2Character",
                         "m_winnerAnimDuration"});
    state.CaptureRoot("camera", KRN::cameraScript.Get());
    state.CaptureRoot("rng", FightRng());
    state.CaptureRoot("scheduler", DeterminismMode::Scheduler.get());
    state.CaptureStatics("fixedStepCoroutines", StaticsOf<FixedStepCoroutines>());
    // Adds a varying number of entries, as objects come and go during a fight.
    CaptureObjects(state);
    state.CaptureRoot("ai1", TindraRandomAI::Of(1));
    state.CaptureRoot("ai2", TindraRandomAI::Of(2));
}
