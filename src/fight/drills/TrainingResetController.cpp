#include "fight/drills/TrainingResetController.h"

#include "fight/camera/CameraScript.h"
#include "fight/combat/EnergySystem.h"
#include "fight/combat/HealthManager.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/events/ArenaEvents.h"
#include "fight/events/SpecialEvents.h"
#include "fight/flow/QuickTimeEvents.h"
#include "fight/hands/KRNController.h"
#include "fight/moves/MoveSetScript.h"
#include "fight/physics/PhysicsScript.h"
#include "player/drills/ScenarioDef.h"

#include <algorithm>

namespace {

void AbortFighter(ControlsScript& fighter)
{
    fighter.KillCurrentMove(true);
    fighter.KillCurrentCard();
    fighter.currentMove = fighter.storedMove = nullptr;
    fighter.SetFlow_OFF();
    fighter.special.m_qteResult = eReversalResult::NONE;
    fighter.special.m_qteType = eQTEType::NONE;
    fighter.special.isInSpecialMoveFlow = fighter.isCinematic = fighter.isReplaying = fighter.stun.m_isInPhysicalStun =
        false;
    fighter.myPhysicsScript->freeze = false;
    fighter.myMoveSetScript->RestoreAnimationSpeed();
    fighter.SetSkinnedMeshRenderer(true);
}

/// Puts the fight back into its first state. Runs within a fixed step, since it changes the fight's state.
void PutBack()
{
    ArenaEvents::EndSpecialMoment();
    KRN::freezePhysics = false;
    for (const int player : {1, 2}) {
        ControlsScript* fighter = KRN::GetControlsScript(player);
        if (!fighter) continue;
        AbortFighter(*fighter);
        KRN::GetController(player)->ClearAllInputs();
    }
    QuickTimeEvents::EndOpenEvent();
    if (KRN::p1ControlsScript) KRN::p1ControlsScript->ResetData(true); // puts both fighters in their places
    if (KRN::p2ControlsScript) KRN::p2ControlsScript->ResetData(true);
    if (KRN::cameraScript) KRN::cameraScript->ResetCam();
    SpecialEvents::OnSpecialResetEvent(true, true);
    SpecialEvents::OnSpecialShowEvent(true, 0);
}

void GiveEnergyNow(int player, float energy)
{
    const ControlsScript* fighter = KRN::GetControlsScript(player);
    if (EnergySystem* own = fighter ? fighter->MyEnergySystem() : nullptr)
        own->m_energy = std::clamp(energy, 0.0f, own->m_maxEnergy);
}

float OpponentsEnergy(const ScenarioDef& scenario)
{
    constexpr float forReversals = 5.0f, all = 100.0f;
    return scenario.id == "reversals" ? forReversals : scenario.BeginsWithLessHealth() ? all : 0.0f;
}

}

void TrainingResetController::ResetCombatState()
{
    QuickTimeEvents::OnQTEAbortEvent();
    KRN::DelaySynchronizedAction({&PutBack}, 0.0f);
}

void TrainingResetController::SetStartValues(const ScenarioDef& scenario)
{
    constexpr float forReversals = 3.0f;
    if (!KRN::p1ControlsScript || !KRN::p2ControlsScript) return;
    HealthManager& opponent = *KRN::p2ControlsScript->m_healthManager;
    opponent.SetHealthForTraining(opponent.m_FullHealth);
    SetEnergy(1, scenario.id == "reversals" ? forReversals : 0.0f);
    SetEnergy(2, OpponentsEnergy(scenario));
}

void TrainingResetController::SetEnergy(int player, float energy)
{
    KRN::DelaySynchronizedAction({&GiveEnergyNow, player, energy}, 0.0f);
}
