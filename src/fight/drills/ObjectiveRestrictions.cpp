// What the player can't do while an objective is due, and what his opponent does for it.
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

constexpr eButton specials[] = {eButton::MOVE_1, eButton::MOVE_2, eButton::MOVE_3}; // super, signature, special

bool IsSubmissionCard(const MoveMapBase&, const Card& card)
{
    return card.m_isSubmission && !ObjectiveEvaluator::IsSmashCard(card);
}

bool IsPinCard(const MoveMapBase& moves, const Card& card)
{
    return OpponentBehaviorProfiler::IsHoldTriggerCard(moves, card) && !ObjectiveEvaluator::IsSmashCard(card);
}

bool IsNoSmashCard(const MoveMapBase&, const Card& card) { return !ObjectiveEvaluator::IsSmashCard(card); }

/// MAX for any.
eButton ButtonOf(SpecialTierGate gate)
{
    return gate == SpecialTierGate::SP1Only   ? eButton::MOVE_1
           : gate == SpecialTierGate::SP3Only ? eButton::MOVE_3
                                              : eButton::MAX;
}

Ptr<MoveMapBase> MovesOf(int player) { return KRN::GetControlsScript(player)->GetMyMoveMap(); }

}

bool ObjectiveEvaluator::IsSmashCard(const Card& card) { return card.m_icon == eCardIcon::SMASH; }

ObjectiveEvaluator::CardFilter ObjectiveEvaluator::GetScenarioSPRestriction(const std::string& drill)
{
    if (drill == TrainingFightSetup::SUBMISSION_QTE_SCENARIO_ID) return IsSubmissionCard;
    return drill == TrainingFightSetup::PINS_QTE_SCENARIO_ID ? IsPinCard : nullptr;
}

void ObjectiveEvaluator::Restrict()
{
    m_held.emplace();
    const CardFilter filter = GetScenarioSPRestriction(_activeScenario->id);
    OpponentBehaviorProfiler::SpecialSelectionFilter = filter ? filter : IsNoSmashCard;
    FollowSpecials();
    if (!_activeObjective) return;
    SetPlayerInputBlocked(_activeObjective->blockPlayerInput);
    m_held->HoldOpponent(_activeObjective->disableOpponentAI);
    const eButton gate = ButtonOf(_activeObjective->specialTierGate);
    if (IsActiveType(ObjectiveType::ReverseSpecialCount) && gate != eButton::MAX)
        OpponentBehaviorProfiler::ForcedSpecialSlot = gate;
    if (IsActiveType(ObjectiveType::ReverseSpecialCount)) m_held->KeepReversalsCheap();
    FillEnergy();
}

void ObjectiveEvaluator::SetPlayerInputBlocked(bool isBlocked)
{
    if (std::exchange(_playerInputBlocked, isBlocked) == isBlocked) return;
    isBlocked ? m_held->Allow({}) : m_held->AllowAll();
}

// --- His specials

/// A played card makes room for another one.
void ObjectiveEvaluator::FollowSpecials()
{
    std::vector<eButton> forbidden = ForbiddenSpecials();
    if (forbidden == _forbiddenSpecials) return;
    m_held->ForbidSpecials(forbidden);
    _forbiddenSpecials = std::move(forbidden);
}

/// Where none is what the drill is about, he may play the others; while he fills his energy, none takes it again.
std::vector<eButton> ObjectiveEvaluator::ForbiddenSpecials() const
{
    const Ptr<MoveMapBase> moves = MovesOf(1);
    if (!moves) return {};
    const CardFilter filter = GetScenarioSPRestriction(_activeScenario->id);
    const auto passes = [&](eButton button) {
        const Ptr<Card> card = moves->GetCard(button);
        return card && filter && filter(*moves, *card);
    };
    const bool isFiltered = std::ranges::any_of(specials, passes);
    const bool isGated = IsActiveType(ObjectiveType::SpecialCount) || IsActiveType(ObjectiveType::SpecialAfterTaunt);
    const eButton only = isGated ? ButtonOf(_activeObjective->specialTierGate) : eButton::MAX;
    std::vector<eButton> forbidden;
    for (const eButton button : specials) {
        const Ptr<Card> card = moves->GetCard(button);
        const bool isSmash = card && IsSmashCard(*card);
        if (isSmash || IsActiveType(ObjectiveType::FillEnergyBar) || (isFiltered && !passes(button)) ||
            (only != eButton::MAX && button != only))
            forbidden.push_back(button);
    }
    return forbidden;
}

void ObjectiveEvaluator::FillEnergy() const
{
    const EnergySystem* energy = KRN::p1ControlsScript->MyEnergySystem();
    if (energy && !_activeObjective->energyAutoRefillDisabled)
        TrainingResetController::SetEnergy(1, energy->m_maxEnergy);
}

/// In percent of nothing: as much as the special costs that the drill is about.
float ObjectiveEvaluator::EnergyTarget() const
{
    const EnergySystem* energy = KRN::p1ControlsScript->MyEnergySystem();
    const Ptr<MoveMapBase> moves = MovesOf(1);
    if (!energy || !moves) return energy ? energy->m_maxEnergy : 0.0f;
    const bool isAboutHolds = _activeScenario->id == TrainingFightSetup::SUBMISSION_QTE_SCENARIO_ID;
    const auto costOf = [&](eButton button) {
        const Ptr<Card> card = moves->GetCard(button);
        return card ? card->m_cost : 0.0f;
    };
    const eButton gate = ButtonOf(_activeObjective->specialTierGate);
    float cost =
        gate != eButton::MAX ? costOf(gate) : OpponentBehaviorProfiler::GetOpeningHoldSpecialCost(*moves, isAboutHolds);
    if (cost <= 0.0f && gate == eButton::MAX && !isAboutHolds) cost = costOf(eButton::MOVE_1);
    return cost > 0.0f ? std::min(cost, energy->m_maxEnergy) : energy->m_maxEnergy;
}

// --- What the opponent does for it

/// As soon as both stand there, he can pay for the special that is to be turned round, and the player, who waits for
/// it, for his answer.
void ObjectiveEvaluator::StageSpecial()
{
    const eButton gate = ButtonOf(_activeObjective->specialTierGate);
    const Ptr<Card> card = gate == eButton::MAX ? nullptr : MovesOf(2)->GetCard(gate);
    const EnergySystem *own = KRN::p1ControlsScript->MyEnergySystem(), *his = KRN::p2ControlsScript->MyEnergySystem();
    if (!card || !own || !his || !CombatRest::IsCalm()) return;
    SetPlayerInputBlocked(_activeObjective->blockPlayerInput);
    if (own->m_energy < own->m_maxEnergy) FillEnergy();
    if (his->m_energy < card->m_cost) TrainingResetController::SetEnergy(2, card->m_cost);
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
