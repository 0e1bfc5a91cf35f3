#include "fight/drills/OpponentBehaviorProfiler.h"

#include "engine/base/Fields.h"
#include "engine/scene/Time.h"
#include "fight/ai/TindraRandomAI.h"
#include "fight/cards/Card.h"
#include "fight/combat/EnergySystem.h"
#include "fight/controller/ControlsScript.h"
#include "fight/drills/ScenarioController.h"
#include "fight/engine/GlobalInfo.h"
#include "fight/engine/KRN.h"
#include "fight/moves/MoveInfo.h"
#include "fight/moves/MoveMapBase.h"

#include <algorithm>

namespace {

using Profile = OpponentBehaviorProfile;
using HoldPreference = OpponentBehaviorProfiler::HoldPreference;

constexpr eButton greatestFirst[] = {eButton::MOVE_1, eButton::MOVE_2, eButton::MOVE_3};

/// What the computer decides by itself.
struct Manner
{
    bool attacks = false;
    bool answers = false;
    bool playsSpecials = false;
    bool reverses = false;
};

Manner MannerOf(Profile profile)
{
    switch (profile) {
    case Profile::PassiveDummy:
        return {.attacks = true, .answers = true};
    case Profile::ReactiveDummy:
        return {.playsSpecials = true, .reverses = true};
    case Profile::VersusSimulation:
        return {.attacks = true, .answers = true, .playsSpecials = true, .reverses = true};
    case Profile::SpecialAttacker:
        return {.playsSpecials = true};
    default:
        return {};
    }
}

int SkillOf(Profile profile, Difficulty difficulty)
{
    if (profile == Profile::PassiveDummy) return 0;
    return profile == Profile::ReactiveDummy ? 95 : OpponentBehaviorProfiler::GetDifficultyValue(difficulty);
}

/// In seconds, before each attack.
float PauseOf(const ScenarioDef& drill)
{
    if (drill.opponentProfile == Profile::SpecialAttacker) return OpponentBehaviorProfiler::SPECIAL_ATTACK_CADENCE;
    const float own = drill.scriptedAttackCadence;
    return own > 0.0f ? own : OpponentBehaviorProfiler::DEFAULT_SCRIPTED_CADENCE;
}

/// Drills that begin with little health are about getting out of what he does first.
HoldPreference PreferenceOf(const ScenarioDef& drill)
{
    if (drill.playerStartHealthPercent <= 0.0f) return HoldPreference::None;
    const bool isAboutHolds = drill.id == TrainingFightSetup::SUBMISSION_QTE_SCENARIO_ID;
    return isAboutHolds ? HoldPreference::Submission : HoldPreference::Pin;
}

bool EndsSo(const MoveMapBase& moves, const Card& card, HoldPreference preference)
{
    return preference == HoldPreference::Submission ? card.m_isSubmission
                                                    : OpponentBehaviorProfiler::IsHoldTriggerCard(moves, card);
}

}

void OpponentBehaviorProfiler::Describe(Fields& f) { SKIPPED(f, _activeScenario, _untilAttack, _reactsFor, m_moves); }

void OpponentBehaviorProfiler::OnCreated()
{
    m_moves = KRN::OnMove.Connect([this](const Ptr<MoveInfo>&, const KRNCharacterInfo* who) { OnMove(who); });
}

int OpponentBehaviorProfiler::GetDifficultyValue(Difficulty difficulty)
{
    switch (difficulty) {
    case Difficulty::Beginner:
        return 15;
    case Difficulty::Advanced:
        return 65;
    case Difficulty::Expert:
        return 95;
    default:
        return 35;
    }
}

void OpponentBehaviorProfiler::ApplyProfile(const ScenarioDef& scenario, Difficulty difficulty)
{
    TindraRandomAI* ai = TindraRandomAI::Of(2);
    _activeScenario = ai ? &scenario : nullptr;
    if (!ai) return;
    _reactsFor = 0.0f;
    _untilAttack = PauseOf(scenario);
    const Profile profile = scenario.opponentProfile;
    ai->m_aiBlockSynergyPercent = ai->m_aiParrySynergyPercent = ai->m_aiDifficultySynergyPercent = 0.0f;
    ai->m_aiReveralSynergyPercent = MannerOf(profile).reverses ? 0.0f : 1.0f;
    ai->SetDifficulty(SkillOf(profile, difficulty));
    Rule(*ai);
    ai->CancelAllInvokes();
    ai->ResetAll();
}

/// Every move of the player gives him some seconds to answer.
void OpponentBehaviorProfiler::OnMove(const KRNCharacterInfo* who)
{
    const bool reacts = _activeScenario && _activeScenario->opponentProfile == Profile::ReactiveDummy;
    if (reacts && who == KRN::GetPlayer1()) _reactsFor = REACTIVE_WINDOW_SECONDS;
}

/// What he may decide by himself.
void OpponentBehaviorProfiler::Rule(TindraRandomAI& ai) const
{
    const Manner manner = MannerOf(_activeScenario->opponentProfile);
    ai.SetDecisionChannels(manner.attacks, manner.answers || _reactsFor > 0.0f);
    ai.m_DEBUG_disableSpecialMoves = !manner.playsSpecials;
}

/// Whoever of his team comes in brings a mind of his own, which changes at once.
void OpponentBehaviorProfiler::OnFrame()
{
    TindraRandomAI* ai = _activeScenario ? TindraRandomAI::Of(2) : nullptr;
    if (!ai || !KRN::p2ControlsScript) return;
    const Profile profile = _activeScenario->opponentProfile;
    _reactsFor -= Time::Delta();
    Rule(*ai);
    const bool isByScript = profile == Profile::TrainingDummy || profile == Profile::ScriptedAttacker ||
                            profile == Profile::SpecialAttacker;
    if (!isByScript || (_untilAttack -= Time::Delta()) > 0.0f) return;
    _untilAttack = PauseOf(*_activeScenario);
    Attack();
}

/// Whoever is struck by nobody comes nearer, too.
void OpponentBehaviorProfiler::Attack() const
{
    const ControlsScript& fighter = *KRN::p2ControlsScript;
    const bool hasDone = PreferenceOf(*_activeScenario) != HoldPreference::None &&
                         ScenarioController::Current().CurrentObjectiveIndex > 0;
    if (hasDone || fighter.currentMove || KRN::IsInCinematicMode()) return;
    const bool isNear = static_cast<float>(fighter.DistancePercent()) <= KRN::config->aiOptions.m_attackRange;
    TindraRandomAI::Of(2)->ExecuteDecision(isNear ? ChooseAttack() : eButton::DASH_FORWARD);
}

eButton OpponentBehaviorProfiler::ChooseAttack() const
{
    const ControlsScript& fighter = *KRN::p2ControlsScript;
    const Ptr<MoveMapBase> moves = fighter.GetMyMoveMap();
    const EnergySystem* energy = fighter.MyEnergySystem();
    if (_activeScenario->opponentProfile == Profile::TrainingDummy) return eButton::MAX;
    if (_activeScenario->opponentProfile == Profile::ScriptedAttacker || !moves || !energy) return eButton::TAP;
    const eButton special = SelectSpecialButton(*moves, *energy, PreferenceOf(*_activeScenario));
    return special == eButton::MAX ? eButton::TAP : special;
}

// --- Which special

eButton OpponentBehaviorProfiler::SelectSpecialButton(const MoveMapBase& moves, const EnergySystem& energy,
                                                      HoldPreference preference)
{
    const auto canPlay = [&](eButton button) {
        const Ptr<Card> card = moves.GetCard(button);
        return card && energy.m_energy >= card->m_cost;
    };
    const auto isAllowed = [&](eButton button) {
        return canPlay(button) && (!SpecialSelectionFilter || SpecialSelectionFilter(moves, *moves.GetCard(button)));
    };
    if (ForcedSpecialSlot) return canPlay(*ForcedSpecialSlot) ? *ForcedSpecialSlot : eButton::MAX;
    for (const eButton button : greatestFirst)
        if (preference != HoldPreference::None && isAllowed(button) &&
            EndsSo(moves, *moves.GetCard(button), preference))
            return button;
    for (const eButton button : {eButton::MOVE_3, eButton::MOVE_2, eButton::MOVE_1})
        if (isAllowed(button)) return button;
    return eButton::MAX;
}

bool OpponentBehaviorProfiler::IsHoldTriggerCard(const MoveMapBase& moves, const Card& card)
{
    const Ptr<MoveInfo> success = card.m_isSubmission ? nullptr : moves.MyMoveLookUp().GetSuccessMoveForCard(card);
    return success && std::ranges::any_of(success->customEvents, [](const CustomEvent& event) {
               return event.isActive && event.m_event == eEventNames::OnPinCheck;
           });
}

float OpponentBehaviorProfiler::GetOpeningHoldSpecialCost(const MoveMapBase& moves, bool wantSubmission)
{
    for (const eButton button : greatestFirst)
        if (const Ptr<Card> card = moves.GetCard(button))
            if (EndsSo(moves, *card, wantSubmission ? HoldPreference::Submission : HoldPreference::Pin))
                return card->m_cost;
    return 0.0f;
}
