// What the player can't do while an objective is due, and how the opponent helps with it.
#include "fight/cards/Card.h"
#include "fight/combat/EnergySystem.h"
#include "fight/controller/ControlsScript.h"
#include "fight/drills/CombatRest.h"
#include "fight/drills/ObjectiveEvaluator.h"
#include "fight/drills/OpponentBehaviorProfiler.h"
#include "fight/drills/TrainingResetController.h"
#include "fight/engine/KRN.h"
#include "fight/flow/TrainingFightSetup.h"
#include "fight/moves/MoveMapBase.h"

#include <algorithm>

namespace {

/// The button of the only special that counts; MAX if any special counts.
eButton ButtonOf(SpecialTierGate gate)
{
    return gate == SpecialTierGate::SP1Only   ? eButton::MOVE_1
           : gate == SpecialTierGate::SP3Only ? eButton::MOVE_3
                                              : eButton::MAX;
}

Ptr<MoveMapBase> MovesOf(int player) { return KRN::GetControlsScript(player)->GetMyMoveMap(); }

}

void ObjectiveEvaluator::RestrictPlayer()
{
    m_held.emplace();
    if (!_activeObjective) return;
    ForbidSpecials();
    SetPlayerInputBlocked(_activeObjective->blockPlayerInput);
    m_held->HoldOpponent(_activeObjective->disableOpponentAI);
    const eButton gate = ButtonOf(_activeObjective->specialTierGate);
    if (IsActiveType(ObjectiveType::ReverseSpecialCount) && gate != eButton::MAX)
        OpponentBehaviorProfiler::ForcedSpecialSlot = gate;
    if (IsActiveType(ObjectiveType::ReverseSpecialCount)) m_held->KeepReversalsCheap();
    FillEnergy();
}

void ObjectiveEvaluator::SetPlayerInputBlocked(bool isBlocked) { isBlocked ? m_held->Allow({}) : m_held->AllowAll(); }

// --- The player's specials

/// Forbids all specials but the one that counts for the objective; all of them while the player has to fill the energy
/// bar, since a special would empty it.
void ObjectiveEvaluator::ForbidSpecials()
{
    const bool isGated = IsActiveType(ObjectiveType::SpecialCount) || IsActiveType(ObjectiveType::SpecialAfterTaunt);
    const eButton only = isGated ? ButtonOf(_activeObjective->specialTierGate) : eButton::MAX;
    std::vector<eButton> forbidden;
    for (const eButton button : specialButtons)
        if (IsActiveType(ObjectiveType::FillEnergyBar) || (only != eButton::MAX && button != only))
            forbidden.push_back(button);
    m_held->ForbidSpecials(forbidden);
}

void ObjectiveEvaluator::FillEnergy() const
{
    const EnergySystem* energy = KRN::p1ControlsScript->MyEnergySystem();
    if (energy && !_activeObjective->energyAutoRefillDisabled)
        TrainingResetController::SetEnergy(1, energy->m_maxEnergy);
}

/// The cost of the special that the drill is about, or of the dearest one if it is about none.
float ObjectiveEvaluator::EnergyTarget() const
{
    const float most = KRN::p1ControlsScript->MyEnergySystem()->m_maxEnergy;
    const eButton gate = ButtonOf(_activeObjective->specialTierGate);
    const Ptr<MoveMapBase> moves = MovesOf(1);
    for (const eButton button : specialButtons) {
        const Ptr<Card> card = moves && (gate == eButton::MAX || gate == button) ? moves->GetCard(button) : nullptr;
        if (card && card->m_cost > 0.0f) return std::min(card->m_cost, most);
    }
    return most;
}

// --- The opponent's help

/// Once both fighters stand, gives the opponent the energy for the special that the player has to reverse, and the
/// player the energy for the reversal.
void ObjectiveEvaluator::StageSpecial()
{
    const eButton gate = ButtonOf(_activeObjective->specialTierGate);
    const Ptr<Card> card = gate == eButton::MAX ? nullptr : MovesOf(2)->GetCard(gate);
    const EnergySystem *own = KRN::p1ControlsScript->MyEnergySystem(),
                       *opponents = KRN::p2ControlsScript->MyEnergySystem();
    if (!card || !own || !opponents || !CombatRest::IsCalm()) return;
    SetPlayerInputBlocked(_activeObjective->blockPlayerInput);
    if (own->m_energy < own->m_maxEnergy) FillEnergy();
    if (opponents->m_energy < card->m_cost) TrainingResetController::SetEnergy(2, card->m_cost);
}

/// Puts the player's fighter back into the middle if the ropes are behind: blocks push the fighter back, and a dodge
/// needs room.
void ObjectiveEvaluator::MoveAwayFromRopes()
{
    if (KRN::p1ControlsScript->m_isOnArenaEdge && CombatRest::IsCalm()) TrainingResetController::ResetCombatState();
}

// --- A hold waits for the first right answer

void ObjectiveEvaluator::OnQTEMeterLive(QTEInfo::EventType type)
{
    const bool isHold = type == QTEInfo::EventType::SUBMISSION || type == QTEInfo::EventType::SUBMISSION_TAP;
    const bool isAsked = IsActiveType(ObjectiveType::QTEEscape) || IsActiveType(ObjectiveType::SubmitOpponent);
    const bool isDrill = _activeScenario->id == TrainingFightSetup::SUBMISSION_QTE_SCENARIO_ID;
    if (!isHold || !isAsked || !isDrill || std::exchange(_frozenHold, type)) return;
    TrainingFightSetup::InputFrozen = true;
    m_held->SetPace(0.0f);
}

void ObjectiveEvaluator::ReleaseQTEInputFreeze()
{
    if (!std::exchange(_frozenHold, std::nullopt)) return;
    TrainingFightSetup::InputFrozen = false;
    m_held->SetPace(1.0f);
}
