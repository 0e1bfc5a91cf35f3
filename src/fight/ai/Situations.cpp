// What the computer opponent does next, by what has just happened and how far away its opponent is.
#include "determinism/run/DeterminismMode.h"
#include "engine/base/Contains.h"
#include "engine/scene/Time.h"
#include "fight/abilities/character/CharacterAbilities.h"
#include "fight/ai/AiDistances.h"
#include "fight/ai/TindraRandomAI.h"
#include "fight/cards/Card.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/engine/KRNCharacterInfo.h"
#include "fight/episodes/FightBase.h"
#include "fight/flow/TutorialManager.h"
#include "game/GameManager.h"
#include "items/kinds/ePreferredMove.h"
#include "roster/CharacterDetails.h"
#include "services/logging/GameLog.h"

#include <initializer_list>

namespace {

// Added to the delay after a hit taken, so a delay of 0.1 s gives a decision time of 0.6 s.
constexpr float afterHitSeconds = 0.5f;

using enum eAiCustEnum;

/// Whether the situation is an attack of the computer's own accord.
bool IsAttack(eAiCustEnum situation) { return IsOneOf(situation, {CloseRange, MediumRange, FarRange}); }

// The situations in which BeginsWithSpecial() is asked at all. After a hit taken, for example, the
// drawn move isn't replaced by a special this way.
bool MayBeSpecial(eAiCustEnum situation)
{
    return IsOneOf(situation, {CloseRange, BlockSuccessEnder, HitSuccess, HitBlocked, OppStun, BlockSuccessSpecial});
}

/// Whether the computer may prefer specials. It may not in lessons, nor in matches that a signature decides.
bool AllowsSpecials()
{
    const FightBase* fight = GameManager::CurrentFight();
    return !TutorialManager::TutorialActive() && !(fight && IsForSignatures(fight->m_matchType));
}

// MAX stands for no favourite, which FirstOf() and Prefer() rely on.
eMoveType FavouriteOf(const CharacterDetails& character)
{
    switch (character.m_PreferredMove) {
    case ePreferredMove::STRIKE:
        return eMoveType::SWIPE;
    case ePreferredMove::CHARGE:
        return eMoveType::CHARGE;
    case ePreferredMove::SPECIAL:
        return eMoveType::SPECIAL_MOVE;
    case ePreferredMove::SIGNATURE:
        return eMoveType::SIGNATURE;
    default:
        return eMoveType::MAX;
    }
}

/// Returns the move that starts one of the character's abilities, so that the computer can prefer it. A step back is
/// left out: the computer only steps back from a blow.
eMoveType TriggerOf(const CharacterDetails& character)
{
    const eMoveType trigger = CharacterAbilities::getMoveTriggerPref(character);
    return trigger == eMoveType::DASH_BACKWARD ? eMoveType::MAX : trigger;
}

bool IsTaunting(const ControlsScript& fighter)
{
    const Ptr<Card> card = fighter.GetCurrentCard();
    return card && card->m_type == eMoveType::TAUNT;
}

eMoveType FirstOf(eMoveType first, eMoveType second) { return first == eMoveType::MAX ? second : first; }

}

void TindraRandomAI::TakeDecisionForRegularAttack()
{
    // Cleared first, since IsOpenFor() and AttemptDecisionForCustomType() would otherwise turn
    // this attack down as a second decision.
    m_isInDecision = false;
    if (!IsFree() || !m_isActive || m_DEBUG_disableAllDecisions || m_DEBUG_disableMakeDecisions || m_isInBlock) return;
    const int distance = Distance();
    AttemptDecisionForCustomType(distance <= AiDistances::close    ? CloseRange
                                 : distance <= AiDistances::medium ? MediumRange
                                                                   : FarRange,
                                 0.0f);
}

// Turns a situation into a planned action: a move is drawn, adapted to the opponent, translated
// into a button, adapted to the place and delayed past any stun. Each step may end the attempt.
// Timers are set only when a decision has got through, so a dropped attempt doesn't use up the
// wait for the next attack.
void TindraRandomAI::AttemptDecisionForCustomType(eAiCustEnum situation, float delay)
{
    if (DeterminismMode::SilencesAi()) return;
    // not for hits, which were reported when they happened
    if (situation != HitSuccess && situation != GotHit) Report(situation);
    if (!IsAwake() || !KRN::GetCPU(GetPlayer())) return;
    if (m_continuousBlockCheat) return SetBlock();
    if (!IsOpenFor(situation)) return;

    const eMoveType move = SuitOpponent(situation, ChooseMove(situation));
    // IsOpenFor() lets FarRange through even during a decision, so it is stopped here.
    if (m_isInSpecialCounterDecision || (IsAttack(situation) && m_isInDecision)) return;
    const eButton button = ButtonFor(move);
    if (button == eButton::MAX && move != eMoveType::MAX && move != eMoveType::IDLE)
        GameLog::Warn("D_AI " + Self().myInfo->characterName + " has no card for " + EnumText(move));
    const eButton decision = SuitPlace(situation, button);
    // MAX may also mean that SuitPlace() has already planned a block or started a new attempt
    // itself. WaitOutStun() may raise the delay.
    if (decision == eButton::MAX || !WaitOutStun(situation, delay)) return;
    if (IsTaunting(Opponent()) && m_weightMatrix.GetMoveByHash(eMoveType::TAUNT, false, m_random) == eMoveType::SWIPE)
        return CheckForPerfectTaunt();
    // A block that is already held is renewed at once, even if a stun has raised the delay.
    if (decision == eButton::BLOCK && m_isInBlock) delay = 0.0f;
    SetTimers(situation, delay);
    DecisionsTakenOverByML ? Propose(decision) : AttemptDecision(decision, delay);
}

void TindraRandomAI::Report(eAiCustEnum situation)
{
    lastSituation = situation;
    OnChangeState(situation);
}

// An active fighter is open for everything, except close and medium attacks while a decision is
// pending. One that is busy with a move answers only to openings that it has just gained.
bool TindraRandomAI::IsOpenFor(eAiCustEnum situation) const
{
    if (m_isActive) return !m_isInDecision || !IsOneOf(situation, {CloseRange, MediumRange});
    return IsOneOf(situation, {BlockSuccessEnder, HitSuccess, OppStun, BlockSuccessSpecial});
}

// --- Which move

eMoveType TindraRandomAI::ChooseMove(eAiCustEnum situation)
{
    const eMoveType move = m_WtMat.GetMoveByHash(situation, m_random);
    return AllowsSpecials() ? PreferSpecial(situation, move) : move;
}

eMoveType TindraRandomAI::PreferSpecial(eAiCustEnum situation, eMoveType move)
{
    return MayBeSpecial(situation) && BeginsWithSpecial() ? eMoveType::SPECIAL_MOVE
                                                          : PreferForAbilities(situation, move);
}

/// Prefers moves that start the fighter's own abilities, and avoids those that start the opponent's.
eMoveType TindraRandomAI::PreferForAbilities(eAiCustEnum situation, eMoveType move)
{
    const CharacterDetails& self = *Self().m_CharacterDetailsRef;
    // Favourite moves come before ability triggers. If the roll fails, the drawn move still goes
    // through the check below for helping the opponent.
    if (IsOneOf(situation, {CloseRange, MediumRange, HitBlocked}) && Chance() <= tuning.m_abilityDecisionPercent)
        return Prefer(FirstOf(FavouriteOf(self), TriggerOf(self)), move);
    if (IsOneOf(situation, {BlockSuccessEnder, HitSuccess, OppStun, BlockSuccessSpecial}) &&
        Chance() <= tuning.m_abilityOpportunityPercent)
        return Prefer(FirstOf(abilityMove, TriggerOf(self)), move);
    const bool helpsOpponent = move == CharacterAbilities::getMoveTriggerPrefOpp(*Opponent().m_CharacterDetailsRef);
    // Draws only once more, and the second draw may give the same move again. The opponent's
    // trigger thus becomes rarer but isn't ruled out.
    return helpsOpponent && Chance() <= tuning.m_abilityDecisionPercent ? m_WtMat.GetMoveByHash(situation, m_random)
                                                                        : move;
}

/// Returns `preferred` if there is such a move and the fighter can pay for it, otherwise `move`.
eMoveType TindraRandomAI::Prefer(eMoveType preferred, eMoveType move) const
{
    if (preferred == eMoveType::MAX) return move;
    // A signature is passed on as a special move; ChooseSpecial() picks the actual special when it
    // is played.
    if (preferred == eMoveType::SIGNATURE) return canDoSignature() ? eMoveType::SPECIAL_MOVE : move;
    return preferred != eMoveType::SPECIAL_MOVE || canDoSpecial() ? preferred : move;
}

eMoveType TindraRandomAI::SuitOpponent(eAiCustEnum situation, eMoveType move)
{
    // Reactions and specials stay as chosen; only ordinary attacks are adapted to what the
    // opponent is doing.
    if (!IsAttack(situation) || move == eMoveType::SPECIAL_MOVE) return move;
    const ControlsScript& opponent = Opponent();
    if (situation == FarRange) {
        const bool isDash = move == eMoveType::DASH_FORWARD_FAR || move == eMoveType::DASH_FOWARD;
        return isDash && opponent.IsInCharge() ? eMoveType::TAUNT : move;
    }
    if (opponent.IsInCharge()) {
        // The wait is drawn anew at each attempt. At 0.3 s into the opponent's charge the computer
        // still holds back, at 0.5 s it answers about half of the time, and from 0.6 s on it
        // answers each time.
        const auto wait = static_cast<double>(m_random.Range(0.4f, 0.6f));
        return Time::UnscaledNow() - m_OpponentChargeStart < wait
                   ? eMoveType::MAX
                   : m_weightMatrix.GetMoveByHash(eMoveType::CHARGE, false, m_random);
    }
    return opponent.isBlocking ? m_weightMatrix.GetMoveByHash(eMoveType::BLOCK, false, m_random) : move;
}

// --- Which button

eButton TindraRandomAI::SuitPlace(eAiCustEnum situation, eButton decision)
{
    const int distance = Distance();
    // canPlayerReverseCharge() asks whether the opponent could reverse this fighter's charge. A
    // charge without that risk skips this block.
    if (IsSpecial(decision) || (decision == eButton::CHARGE && canPlayerReverseCharge())) {
        if (canDoSpecial() && distance <= AiDistances::medium) return decision;
        if (situation != FarRange && distance > AiDistances::medium) {
            // Too far away for a special, so the choice starts over as a far attack. The new
            // attempt has the situation FarRange and can't come back here, so the recursion ends
            // after one step.
            AttemptDecisionForCustomType(FarRange, 0.0f);
            return eButton::MAX;
        }
        return Chance() <= tuning.m_avoidReversalPercent && canPlayerReverseCharge() ? eButton::TAP : decision;
    }
    if (decision == eButton::DASH_BACK && Self().m_isOnArenaEdge) {
        // There is no room to step back at the edge, so a block is planned instead. MAX tells the
        // caller that nothing is left to do.
        if (!DecisionsTakenOverByML) PlanLater(0.0f, &TindraRandomAI::DelayDecision, static_cast<int>(eButton::BLOCK));
        return eButton::MAX;
    }
    return decision == eButton::TAUNT && IsCloseToEdge(distance) ? eButton::MAX : decision;
}

bool TindraRandomAI::IsCloseToEdge(int distance) const
{
    return Self().m_isOnArenaEdge && distance < AiDistances::medium;
}

// --- When

/// Delays the action until the fighter's stun is over. False if the opportunity will be gone by then.
bool TindraRandomAI::WaitOutStun(eAiCustEnum situation, float& delay) const
{
    const ControlsScript& self = Self();
    if (self.stun.stunTime <= delay) return true;
    // With a stun of 0.3 s and no delay, the action comes just after 0.3 s. During a physical
    // stun, only the end of a combo or the opponent's stun is worth that wait; the caller drops
    // other situations.
    delay = self.stun.stunTime + KRN::SecondsOf(1);
    return !self.stun.m_isInPhysicalStun || IsOneOf(situation, {GotHitEnder, OppStun});
}

void TindraRandomAI::SetTimers(eAiCustEnum situation, float delay)
{
    if (IsAttack(situation)) return SetDecisionTime(delay);
    // Being hit only postpones the next attack. The reaction flags stay as they are, so they don't
    // block an answer to the next event.
    if (IsOneOf(situation, {None, GotHit, GotHitEnder})) {
        m_decisionTime = delay + afterHitSeconds;
        return;
    }
    m_isInReactionDecision = true;
    m_isInSpecialCounterDecision = IsOneOf(situation, {OppStun, BlockSuccessSpecial});
    // The time at which the reaction will happen, not the time at which it was decided.
    timeLastReactionDecision = Time::UnscaledNow() + static_cast<double>(delay);
}

void TindraRandomAI::SetDecisionTime(float delay)
{
    // With a frequency of 2 s, a variance of 1 s and a delay of 0.5 s, the result lies between 2.5
    // s and 3.5 s. The variance only ever lengthens the wait.
    m_decisionTime = tuning.m_decisionFrequency + m_random.Range(0.0f, tuning.m_decisionFrequencyVariance) + delay;
    m_isInDecision = true;
}

void TindraRandomAI::AttemptDecision(eButton decision, float delay)
{
    if (decision != eButton::MAX && IsFree())
        PlanLater(delay, &TindraRandomAI::DelayDecision, static_cast<int>(decision));
}

// Runs when the planned delay is over, so it checks again what may have changed since: whether the
// computer is awake, whether the opponent could reverse a charge and whether there is energy for a
// special.
void TindraRandomAI::DelayDecision(int button)
{
    const auto decision = static_cast<eButton>(button);
    if (!IsAwake()) return;
    if (decision == eButton::BLOCK) {
        if (!DecisionsTakenOverByML || CanMLBlock()) SetBlock();
        return;
    }
    if (decision == eButton::CHARGE && !canPlayerReverseCharge()) return SetCharge(false);
    if (!IsSpecial(decision) && decision != eButton::CHARGE) return ExecuteDecision(decision);
    // Only specials and charges that could be reversed get here. With enough energy, both become a
    // special.
    if (canDoSpecial())
        ApproachOrPlaySpecial(tuning.comboSpecialMovePercent);
    else if (Chance() > tuning.m_avoidReversalPercent || !canPlayerReverseCharge())
        SetCharge(false);
}
