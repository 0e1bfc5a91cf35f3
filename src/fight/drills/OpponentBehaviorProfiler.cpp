/*
 * Turns a drill's profile into limits on the computer's own decisions and, for some profiles, into
 * attacks played on a timer. ApplyProfile sets this up when an attempt begins; OnFrame then renews
 * the limits and runs the timer until ClearProfile drops the drill. Profiles on the timer may
 * neither attack nor answer by themselves, so their blows come from Attack, which asks
 * ChooseAttack for the button. _activeScenario is the switch: while it is null, OnFrame and OnMove
 * change nothing.
 */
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

/// The decisions that the computer may make by itself.
struct Manner
{
    bool attacks = false;
    bool answers = false;
    bool playsSpecials = false;
    bool reverses = false;
};

// ReactiveDummy gets no right to answer here, since SetAllowedDecisions adds it for a few seconds
// after a move of the player. TrainingDummy and ScriptedAttacker fall to the default, where
// everything is forbidden, because Attack leads them.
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

// The chosen difficulty doesn't count for the two dummies named here: ReactiveDummy has 95 even at
// Beginner, where other profiles get 15.
int SkillOf(Profile profile, Difficulty difficulty)
{
    if (profile == Profile::PassiveDummy) return 0;
    return profile == Profile::ReactiveDummy ? 95 : OpponentBehaviorProfiler::GetDifficultyValue(difficulty);
}

/// Returns the seconds before each attack of the opponent.
float SecondsBetweenAttacks(const ScenarioDef& drill)
{
    if (drill.opponentProfile == Profile::SpecialAttacker) return OpponentBehaviorProfiler::SPECIAL_ATTACK_CADENCE;
    // Zero or less means that the drill sets no pace of its own, so 1.2 seconds apply.
    const float own = drill.scriptedAttackCadence;
    return own > 0.0f ? own : OpponentBehaviorProfiler::DEFAULT_SCRIPTED_CADENCE;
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
    // Without a computer fighter the previous drill is dropped too, so that OnFrame doesn't go on
    // with it. Only the address is kept: the drill must outlive its use here.
    _activeScenario = ai ? &scenario : nullptr;
    if (!ai) return;
    _reactsFor = 0.0f;
    _untilAttack = SecondsBetweenAttacks(scenario);
    const Profile profile = scenario.opponentProfile;
    ai->m_aiBlockSynergyPercent = ai->m_aiParrySynergyPercent = ai->m_aiDifficultySynergyPercent = 0.0f;
    ai->m_aiReveralSynergyPercent = MannerOf(profile).reverses ? 0.0f : 1.0f;
    ai->SetDifficulty(SkillOf(profile, difficulty));
    // Reads _activeScenario and _reactsFor, so both must be set by now.
    SetAllowedDecisions(*ai);
    ai->CancelAllInvokes();
    ai->ResetAll();
}

/// In drills whose opponent only reacts, lets the opponent do so for some seconds after every move of the player.
void OpponentBehaviorProfiler::OnMove(const KRNCharacterInfo* who)
{
    const bool reacts = _activeScenario && _activeScenario->opponentProfile == Profile::ReactiveDummy;
    // Sets the window anew instead of adding to it: a move 3 seconds into it leaves 5 seconds, not
    // 7.
    if (reacts && who == KRN::GetPlayer1()) _reactsFor = REACTIVE_WINDOW_SECONDS;
}

/// Sets which decisions the computer may make by itself.
void OpponentBehaviorProfiler::SetAllowedDecisions(TindraRandomAI& ai) const
{
    const Manner manner = MannerOf(_activeScenario->opponentProfile);
    // _reactsFor rises above 0 only for ReactiveDummy, so the other profiles depend on their
    // manner alone.
    ai.SetDecisionChannels(manner.attacks, manner.answers || _reactsFor > 0.0f);
    ai.m_DEBUG_disableSpecialMoves = !manner.playsSpecials;
}

/// Makes the computer's fighter behave as the drill demands. Sets this in every frame, since it is lost when a partner
/// comes into the ring.
void OpponentBehaviorProfiler::OnFrame()
{
    TindraRandomAI* ai = _activeScenario ? TindraRandomAI::Of(2) : nullptr;
    if (!ai || !KRN::p2ControlsScript) return;
    const Profile profile = _activeScenario->opponentProfile;
    _reactsFor -= Time::Delta();
    SetAllowedDecisions(*ai);
    const bool isByScript = profile == Profile::TrainingDummy || profile == Profile::ScriptedAttacker ||
                            profile == Profile::SpecialAttacker;
    // The timer runs only for profiles led by script, since the second test is skipped for the
    // others. It is wound up again before Attack, so a turn that Attack lets pass isn't made up
    // for: the next try comes a full interval later.
    if (!isByScript || (_untilAttack -= Time::Delta()) > 0.0f) return;
    _untilAttack = SecondsBetweenAttacks(*_activeScenario);
    Attack();
}

/// Lets the computer opponent attack, or come nearer if it is too far away to strike.
void OpponentBehaviorProfiler::Attack() const
{
    const ControlsScript& fighter = *KRN::p2ControlsScript;
    // In a drill that begins with less health, the opponent strikes only during the first
    // objective.
    const bool hasDone =
        _activeScenario->BeginsWithLessHealth() && ScenarioController::Current().CurrentObjectiveIndex > 0;
    if (hasDone || fighter.currentMove || KRN::IsInCinematicMode()) return;
    const bool isNear = static_cast<float>(fighter.DistancePercent()) <= KRN::config->aiOptions.m_attackRange;
    TindraRandomAI::Of(2)->ExecuteDecision(isNear ? ChooseAttack() : eButton::DASH_FORWARD);
}

// TrainingDummy gets MAX instead of an attack button, though Attack still makes it dash nearer
// when it is out of range. SpecialAttacker taps for as long as it can't pay for a special that it
// may play.
eButton OpponentBehaviorProfiler::ChooseAttack() const
{
    const ControlsScript& fighter = *KRN::p2ControlsScript;
    const Ptr<MoveMapBase> moves = fighter.GetMyMoveMap();
    const EnergySystem* energy = fighter.MyEnergySystem();
    if (_activeScenario->opponentProfile == Profile::TrainingDummy) return eButton::MAX;
    if (_activeScenario->opponentProfile == Profile::ScriptedAttacker || !moves || !energy) return eButton::TAP;
    const eButton special = SelectSpecialButton(*moves, *energy);
    return special == eButton::MAX ? eButton::TAP : special;
}

// --- Which special

/// The cheapest special that the opponent can pay for.
eButton OpponentBehaviorProfiler::SelectSpecialButton(const MoveMapBase& moves, const EnergySystem& energy)
{
    for (const eButton button : {eButton::MOVE_3, eButton::MOVE_2, eButton::MOVE_1}) {
        const Ptr<Card> card = moves.GetCard(button);
        // While no slot is forced, value_or makes the last test true for every button. With a
        // forced slot the others are passed over even if there is energy for them, so the result
        // is MAX until the forced one can be paid for.
        if (card && energy.m_energy >= card->m_cost && ForcedSpecialSlot.value_or(button) == button) return button;
    }
    return eButton::MAX;
}
