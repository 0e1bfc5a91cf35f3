// How the computer opponent counters a move that its opponent has begun.
#include "core/balancing/GameVariables.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Time.h"
#include "fight/abilities/character/CharacterAbilities.h"
#include "fight/ai/AiDistances.h"
#include "fight/ai/TindraRandomAI.h"
#include "fight/cards/Card.h"
#include "fight/combat/Hit.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/GlobalInfo.h"
#include "fight/engine/KRN.h"
#include "fight/flow/MoveRelation.h"
#include "fight/flow/TutorialManager.h"
#include "fight/moves/MoveInfo.h"
#include "roster/CharacterDetails.h"

#include <algorithm>

namespace {

constexpr float afterCounterSeconds = 0.5f;
constexpr float bodiesApart = 1.6f;
// part of the time in which a parry works: the computer begins to parry when this much of it is left before the blow
constexpr float partOfWindow = 0.8f;

bool IsUnblockable(const MoveInfo& move) { return !move.hits.empty() && move.hits.front()->unblockable; }

bool IsLightAttack(const Card& card) { return card.m_type == eMoveType::TAP || card.m_type == eMoveType::SWIPE; }

/// Whether a step back is only a feint.
bool IsFeint(const Card& card, const MoveInfo& move)
{
    return card.m_type == eMoveType::DASH_BACKWARD && move.moveName != "DashBackward";
}

/// Whether the move begins a charge or a special. The special at the end of a charge belongs to the charge.
bool BeginsGreatAttack(const Card& card, const MoveInfo& move)
{
    return move.m_basicType == eBasicMoveType::CHARGE ||
           (move.m_reversalType == eReversalResult::INIT_1 && IsSpecial(card.m_specialTier));
}

/// Returns the kind of move that decides how the computer counters this one. For specials, it depends on their tier.
eMoveType KindOf(const Card& card, const MoveInfo& move)
{
    if (IsFeint(card, move)) return eMoveType::SPECIAL_MOVE;
    switch (card.m_specialTier) {
    case eCardTier::SP_CHARGE:
        return eMoveType::SPECIAL_MOVE;
    case eCardTier::SP_SIGNATURE:
        return eMoveType::SIGNATURE;
    case eCardTier::SP_SUPER:
        return eMoveType::SUPER;
    default:
        return card.m_type;
    }
}

}

bool TindraRandomAI::CanCounter() const
{
    return IsFree() && !m_DEBUG_disableCounterDecisions && !m_DEBUG_disableAllDecisions &&
           (!m_isInReactionDecision || Self().isBlocking) && (!m_isInDecision || m_tauntAttempt);
}

void TindraRandomAI::OnOpponentSetMove(Ptr<MoveInfo> move)
{
    const Ptr<Card> begun = Opponent().GetCurrentCard();
    if (move && begun && BeginsGreatAttack(*begun, *move)) {
        m_habits.Remember(KindOf(*begun, *move));
        m_isForeseen = Chance() < m_habits.Strength() * tuning.percentSpamExploitCounter;
    } else if (move && move->m_reversalType == eReversalResult::REACTION_REVERSE) {
        m_isForeseen = false; // a reversal isn't the attack that the computer has expected
    }
    if (KRN::config->lockInputs) return;
    // the computer lets a beginner's special begin, unless specials of this kind have come so often that it has
    // foreseen this one
    if (m_isForeseen || !MoveRelation::LetsSpecialBegin(Self())) return TakeDecisionForCounterMove(move);
    ForgetDecisions();
    m_decisionTime = afterCounterSeconds;
}

void TindraRandomAI::TakeDecisionForCounterMove(Ptr<MoveInfo> move)
{
    const Ptr<Card> card = Opponent().GetCurrentCard();
    if (!move || !card || !CanCounter() || !IsWorthCounter(*card, *move)) return;
    if (card->m_type == eMoveType::CHARGE && !IsUnblockable(*move)) m_OpponentChargeStart = Time::UnscaledNow();
    // When the opponent begins a new series of blows, what is left of the computer's stun ends: otherwise, series after
    // series could hold the computer's fighter.
    const bool isNewSeries = OpponentOpensSeries(), isFreed = isNewSeries && !Self().stun.IsInPhysicalStun_Anim();
    if (isFreed && Self().stun.stunTime > 0.0f) DecideTo(Hands::Act::ShakeOffStun);
    if (!isNewSeries) spamExploitCheck = false;

    const eMoveType counter = SuitPlace(ChooseCounter(*card, *move));
    if (counter == eMoveType::IDLE) m_decisionTime = afterCounterSeconds;
    if (counter == eMoveType::IDLE || counter == eMoveType::MAX) return;
    if (DecisionsTakenOverByML) return Propose(ButtonFor(counter));
    const bool isEvasive = counter == eMoveType::BLOCK || counter == eMoveType::DASH_BACKWARD;
    if (spamExploitCheck && isEvasive) return BreakOut();

    float delay = m_random.Range(0.0f, tuning.m_counterDelayVariance);
    const bool isLateBlock = counter == eMoveType::BLOCK && card->m_type == eMoveType::SPECIAL_MOVE;
    if (!isFreed && Self().stun.stunTime > delay + KRN::SecondsOf(1) && !isLateBlock) return;
    if (counter == eMoveType::SWIPE && card->m_type == eMoveType::TAUNT) CheckForPerfectTaunt();
    if (counter == eMoveType::BLOCK)
        delay = TimeBlock(*card, *move, delay);
    else
        ResetBlock();
    ForgetDecisions();
    PlanLater(delay, &TindraRandomAI::DelayCounterDecision, static_cast<int>(counter));
    m_decisionTime = delay + afterCounterSeconds;
}

/// Lets the fighter break out when the opponent repeats the same blows.
void TindraRandomAI::BreakOut()
{
    spamExploitCheck = false;
    if (Self().stun.IsInPhysicalStun_Anim()) return;
    m_decisionTime = Self().stun.stunTime + afterCounterSeconds;
    ForgetDecisions();
    ResetAll();
    DecideTo(Hands::Act::ShakeOffStun);
    SetBlock();
}

// --- Choosing a counter

bool TindraRandomAI::IsWorthCounter(const Card& card, const MoveInfo& move) const
{
    const bool isLoop = move.m_reversalType == eReversalResult::LOOP && move.m_sourceLoopType == eLoopType::NONE;
    const bool isPast = card.m_type == eMoveType::SPECIAL_MOVE && !IsUnblockable(move) &&
                        Opponent().GetFramesTilCurrentHit(Opponent().currentMove) < 0;
    const bool isForTwo = card.m_type == eMoveType::TAG_TRANSITION; // a move of two partners can't be countered
    if (isLoop || isPast || isForTwo) return false;
    if (!m_tauntAttempt) return true;
    return IsLightAttack(card) || card.m_type == eMoveType::SPECIAL_MOVE ? WillReach(move) : IsFeint(card, move);
}

/// Whether the move reaches the fighter, including the distance that it slides.
bool TindraRandomAI::WillReach(const MoveInfo& move) const
{
    float force = 0.0f;
    for (const AppliedForce& applied : move.appliedForces) force = std::max(force, applied.force.x);
    const float gap = glm::distance(Self().Object().Position(), Opponent().Object().Position()) - bodiesApart;
    return gap <= force * force / (2.0f * KRN::config->selectedStage->groundFriction);
}

eMoveType TindraRandomAI::ChooseCounter(const Card& card, const MoveInfo& move)
{
    const bool isOpen = card.m_type == eMoveType::DASH_FOWARD || card.m_type == eMoveType::TAUNT;
    if (isOpen && Distance() < AiDistances::medium && !TutorialManager::TutorialActive() && BeginsWithSpecial())
        return eMoveType::SPECIAL_MOVE;
    const bool isGreat = card.m_type == eMoveType::CHARGE || IsSpecialOrCharge(card.m_specialTier);
    if (isGreat && m_isForeseen) return IsUnblockable(move) ? eMoveType::DASH_BACKWARD : eMoveType::BLOCK;
    return m_weightMatrix.GetMoveByHash(KindOf(card, move), IsUnblockable(move), m_random);
}

eMoveType TindraRandomAI::SuitPlace(eMoveType counter) const
{
    const int distance = Distance();
    if (counter == eMoveType::DASH_FOWARD && distance <= Hands::DISTANCE_STRIKE) return eMoveType::MAX;
    if (counter == eMoveType::DASH_BACKWARD && Self().m_isOnArenaEdge) return eMoveType::BLOCK;
    if (counter == eMoveType::BLOCK && !Self().m_isOnArenaEdge && distance < AiDistances::medium &&
        CharacterAbilities::getMoveTriggerPref(*Self().m_CharacterDetailsRef) == eMoveType::DASH_BACKWARD)
        return eMoveType::DASH_BACKWARD; // steps back, since this starts one of the fighter's abilities
    return counter == eMoveType::TAUNT && IsCloseToEdge(distance) ? eMoveType::MAX : counter;
}

/// Called when the computer answers a taunt with a swipe. If the opponent is too far away for a swipe, lets the
/// computer tap a moment later.
void TindraRandomAI::CheckForPerfectTaunt()
{
    constexpr float untilTapSeconds = 0.15f;
    if (Distance() > AiDistances::close) PlanLater(untilTapSeconds, &TindraRandomAI::TauntCounter);
}

// --- When

/// Returns the seconds until a block begins. A block that is meant to parry begins just before the blow.
float TindraRandomAI::TimeBlock(const Card& card, const MoveInfo& move, float delay)
{
    const GAMEPLAY_VARIABLES& variables = GameVariables::Instance().GameplayVariables;
    const float untilHit = KRN::SecondsOf(Opponent().GetFramesTilCurrentHit(Opponent().currentMove));
    const auto inWindow = [&](float window) { return std::max(untilHit - window * partOfWindow, 0.0f); };
    if (card.m_type == eMoveType::SPECIAL_MOVE && !IsUnblockable(move)) {
        ResetBlock();
        return inWindow(variables.parryChargeTime);
    }
    if (!IsLightAttack(card) || (Chance() >= tuning.parryAttemptPercent && !stopSpam))
        return m_isInBlock ? 0.0f : delay; // a fighter who blocks already needn't wait
    stopSpam = false;
    ResetBlock();
    parryAttempted = true;
    return inWindow(variables.parryTime);
}

void TindraRandomAI::DelayCounterDecision(int move)
{
    if (!m_isInReactionDecision || Self().isBlocking) MakeCounterDecision(static_cast<eMoveType>(move));
}

void TindraRandomAI::MakeCounterDecision(eMoveType move)
{
    if (!IsFree()) return;
    switch (move) {
    case eMoveType::BLOCK:
        return SetBlock();
    case eMoveType::SPECIAL_MOVE:
    case eMoveType::SIGNATURE:
    case eMoveType::SUPER:
    case eMoveType::CHARGE:
        if (move == eMoveType::CHARGE && !canPlayerReverseCharge()) return SetCharge(false);
        if (canDoSpecial()) return ApproachOrPlaySpecial(static_cast<float>(aiDifficulty) / 100.0f);
        return canPlayerReverseCharge() && Chance() <= tuning.m_avoidReversalPercent ? ExecuteDecision(eButton::TAP)
                                                                                     : SetCharge(false);
    default:
        return ExecuteDecision(ButtonFor(move));
    }
}

// --- Idle opponents

void TindraRandomAI::OnOpponentIdle()
{
    if (!CanCounter() || !m_isActive || m_isInSpecialCounterDecision || m_tauntAttempt || KRN::IsInSpecial()) return;
    const eMoveType drawn = m_weightMatrix.GetMoveByHash(eMoveType::IDLE, false, m_random);
    if (drawn == eMoveType::DASH_BACKWARD && Self().m_isOnArenaEdge) return;
    const eMoveType move = SuitPlace(drawn);
    const float delay = m_random.Range(0.0f, tuning.m_counterDelayVariance);
    if (move == eMoveType::MAX || move == eMoveType::IDLE ||
        (!Self().stun.m_isInPhysicalStun && delay < Self().stun.stunTime))
        return;
    if (DecisionsTakenOverByML) return Propose(ButtonFor(move));
    ForgetDecisions();
    PlanLater(delay, &TindraRandomAI::DelayCounterDecision, static_cast<int>(move));
}

void TindraRandomAI::TakeDecisionForOpponentTauntAbility()
{
    if (!CanCounter() || m_isInDecision) return;
    MakeCounterDecision(Distance() < AiDistances::close
                            ? eMoveType::TAP
                            : m_weightMatrix.GetMoveByHash(eMoveType::DASH_BACKWARD, false, m_random));
}
