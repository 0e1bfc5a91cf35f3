// Counts a fighter's actions for the report at the end of the match, and for the advice after a defeat.
#include "fight/controller/Counts.h"
#include "determinism/run/DeterminismMode.h"
#include "fight/cards/Card.h"
#include "fight/combat/GameplayQVA.h"
#include "fight/combat/HealthManager.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/GameplayDebugLogger.h"
#include "fight/flow/Reversals.h"
#include "fight/moves/MoveInfo.h"
#include "roster/CharacterDetails.h"

namespace {

// A backward dash counts as a dash only while the move isn't in a dodge; the two forward types
// count regardless of the move.
bool IsDash(const Card& card, const MoveInfo& move)
{
    return card.m_type == eMoveType::DASH_FOWARD || card.m_type == eMoveType::DASH_FORWARD_FAR ||
           (card.m_type == eMoveType::DASH_BACKWARD && !move.m_IsInDodge);
}

bool IsStrikeOrCharge(const MoveInfo& move)
{
    return IsStrike(move.m_basicType) || move.m_basicType == eBasicMoveType::CHARGE;
}

using Modifier = GameplayDebugLogger::eLogsModifierType;

// While frames are being resimulated nothing is logged, since the same actions run again and would
// be entered twice.
bool IsLogOn() { return GameplayDebugLogger::isOn && !DeterminismMode::IsResimulating(); }

// The health in the entry is that of `fighter`, so whoever is passed here decides whose round
// time, number and health appear beside the damage.
void Note(const ControlsScript& fighter, const std::string& what, Modifier modifier, float damage)
{
    GameplayDebugLogger::AddCombatEntry(
        fighter.GetCurrentRoundTime(), fighter.playerNum, GameplayDebugLogger::eLogsType::Move, what, modifier,
        *fighter.m_CharacterDetailsRef, fighter.m_healthManager->m_CurrentHealth, damage);
}

const char* StrikeName(const MoveInfo& move)
{
    switch (move.m_basicType) {
    case eBasicMoveType::CHARGE:
        return "Charge";
    case eBasicMoveType::T2T_ATTACK_SWIPE:
        return "Swipe";
    case eBasicMoveType::T2T_ATTACK_TAP:
        return "Tap";
    default:
        return "";
    }
}

/// Returns the name of a move for the log; empty for moves that the log doesn't mention.
std::string MoveName(const Card& card, const MoveInfo& move)
{
    // Strikes and charges are settled first, so the name comes from the move and not from the
    // card. The tests for reversals and submissions come after the one for the tier, so they apply
    // to specials alone.
    if (IsStrikeOrCharge(move)) return StrikeName(move);
    if (move.m_basicType == eBasicMoveType::TAUNT) return EnumText(move.m_basicType);
    if (IsDash(card, move)) return EnumText(card.m_type);
    if (!IsSpecial(card.m_specialTier)) return "";
    if (move.m_reversalType == eReversalResult::REACTION_REVERSE) return "REVERSAL";
    return move.m_reversalType == eReversalResult::BASIC && card.m_isSubmission ? "SUBMISSION" : "";
}

void CountHit(GameplayQVA& counts, bool isCritical) { ++(isCritical ? counts.critDmgCount : counts.normalDmgCount); }

/// Counts a hit of a charge, which consists of several. With the last one, the charge itself is counted, as critical if
/// its first and its last hit were critical. `victims`: the counts of the fighter who was hit.
void CountChargeHit(GameplayQVA& counts, const GameplayQVA& victims, bool isCritical)
{
    // The caller has checked that `currentMoveQVA` is set. `wasFirstChargeHitCrit` carries the
    // result from one hit to the next.
    const eReversalResult role = counts.currentMoveQVA->m_reversalType;
    // The victim's recorded move may still be null, if none has been counted for that fighter yet.
    const bool isTurnedRound =
        victims.currentMoveQVA && victims.currentMoveQVA->m_reversalType == eReversalResult::REACTION_REVERSE;
    if (role == eReversalResult::INIT_1) {
        counts.wasFirstChargeHitCrit = isCritical;
        // The charge is entered among the basic moves with its opening hit, while critical or
        // normal is decided only at the end.
        ++counts.BasicMovesQVA[eBasicMoveType::CHARGE];
    } else if (!counts.wasFirstChargeHitCrit && (role == eReversalResult::LOOP || role == eReversalResult::INIT_2)) {
        // A hit in the middle can still set the flag, but never clears it. Normal, critical,
        // critical gives false, true, true and so raises `critDmgCount`.
        counts.wasFirstChargeHitCrit = isCritical;
    } else if (role == eReversalResult::SUCCESS || isTurnedRound) {
        // The last hit must be critical as well: critical, normal, normal leaves the flag true
        // until here, then clears it, and `normalDmgCount` goes up.
        counts.wasFirstChargeHitCrit &= isCritical;
        CountHit(counts, counts.wasFirstChargeHitCrit);
    }
}

}

// Records the fighter's current move and card and counts what can be counted without a hit.
// GameplayQVADmgData later assigns damage by this record, not by the move that is running then, so
// this has to come before the hit. The branches exclude each other, and their order matters: a
// dash is never counted as a special, and a reversal is taken out before the tiers are told apart.
void Counts::GameplayQVAData(ControlsScript& fighter)
{
    if (!fighter.currentMove || !fighter.m_currentCard || fighter.isReplaying) return;
    GameplayQVA& counts = *fighter.m_GameplayQVA;
    const Card& card = *fighter.m_currentCard;
    const MoveInfo& move = *fighter.currentMove;
    const eCardTier tier = card.m_specialTier;
    counts.currentMoveQVA = fighter.currentMove;
    counts.currentCardQVA = fighter.m_currentCard;
    if (IsDash(card, move)) {
        ++counts.BlockMovesQVA[card.m_type];
    } else if (move.m_reversalType == eReversalResult::REACTION_REVERSE && IsSpecialOrCharge(tier)) {
        ++counts.reversalQVA[tier];
    } else if (!IsSpecial(tier)) {
        // Strikes and charges aren't counted here but when they do damage. Only the flag left over
        // from an earlier charge is cleared.
        if (IsStrikeOrCharge(move)) counts.wasFirstChargeHitCrit = false;
    } else if (move.IsWonPin()) {
        ++counts.SPCardsQVA[tier];
        ++counts.pinCount;
    } else if (move.m_reversalType == eReversalResult::BASIC) {
        counts.SPCardsQVA[tier] += card.m_isSubmission ? 2 : 1; // reports expect a hold to count twice
        // Adds 1 for a submission and 0 otherwise. A submission thus raises its tier by 2 but
        // `submissionCount` by 1.
        counts.submissionCount += card.m_isSubmission;
    }
}

void Counts::CountReversalChance(ControlsScript& fighter)
{
    // At most one of the two counters goes up: with no obstacle the first, with too little energy
    // the second. Other obstacles change neither.
    const Reversals::Obstacle obstacle = Reversals::ChanceOf(fighter).obstacle;
    fighter.m_GameplayQVA->reversibleCount += obstacle == Reversals::Obstacle::None;
    fighter.m_GameplayQVA->unpaidReversals += obstacle == Reversals::Obstacle::Energy;
}

void Counts::FailSpecial(const ControlsScript& fighter, SpecialEvents::Failure failure)
{
    // The numeric value of the failure is the index, so the enum and `failedSpecials` have to stay
    // in step.
    ++fighter.m_GameplayQVA->failedSpecials.at(static_cast<size_t>(failure));
    SpecialEvents::RaiseFailed(fighter.playerNum, failure);
}

void Counts::GameplayMovesLog(const ControlsScript& fighter)
{
    if (!IsLogOn() || !fighter.currentMove || !fighter.m_currentCard) return;
    if (const std::string name = MoveName(*fighter.m_currentCard, *fighter.currentMove); !name.empty())
        Note(fighter, name, Modifier::Trigger, 0.0f);
}

void Counts::LogDeed(const ControlsScript& fighter, const std::string& name)
{
    if (IsLogOn()) Note(fighter, name, Modifier::Trigger, 0.0f);
}

void Counts::LogInterruption(const ControlsScript& fighter)
{
    // A fighter who still has stun time left gets no entry.
    if (!IsLogOn() || !fighter.m_currentCard || fighter.stun.stunTime > 0.0f) return;
    const Card& card = *fighter.m_currentCard;
    if (IsSpecialOrCharge(card.m_specialTier)) Note(fighter, EnumText(card.m_specialTier), Modifier::Stop, 0.0f);
    if (card.m_type == eMoveType::TAUNT) Note(fighter, EnumText(card.m_type), Modifier::Stop, 0.0f);
}

/// Logs the damage for the attacker, who is the fighter's opponent.
void Counts::GameplayDamageLogs(const ControlsScript& fighter)
{
    if (!IsLogOn()) return;
    const ControlsScript& attacker = *fighter.opControlsScript;
    const float damage = fighter.m_healthManager->m_TotalDamage;
    const Ptr<Card>& card = attacker.m_currentCard;
    // The card is tested before the move. A special or charge is logged even with 0 damage, then
    // as a trigger, whereas a strike without damage gets no entry.
    if (card && IsSpecialOrCharge(card->m_specialTier))
        Note(attacker, EnumText(card->m_specialTier), damage == 0.0f ? Modifier::Trigger : Modifier::Damage, damage);
    else if (attacker.currentMove && damage != 0.0f && IsStrikeOrCharge(*attacker.currentMove))
        Note(attacker, StrikeName(*attacker.currentMove), Modifier::Damage, damage);
}

void Counts::GamePlayQVABlockData(ControlsScript& fighter)
{
    if (!fighter.m_currentCard || fighter.m_currentCard->m_type != eMoveType::BLOCK) return;
    if (IsLogOn()) Note(fighter, "BLOCK", Modifier::Trigger, fighter.m_healthManager->m_TotalDamage);
    // The log entry comes before this test, so a replay still shows the block but doesn't change
    // the counts.
    if (fighter.isReplaying) return;
    ++fighter.m_GameplayQVA->BlockMovesQVA[eMoveType::BLOCK];
    // The fraction is cut off with each block: 12.9 adds 12.
    fighter.m_GameplayQVA->DmgMovesQVA[eMoveType::BLOCK] += static_cast<int>(fighter.m_healthManager->m_TotalDamage);
}

/// Adds the damage that the fighter took to the opponent's counts.
void Counts::GameplayQVADmgData(ControlsScript& fighter)
{
    GameplayQVA& counts = *fighter.opControlsScript->m_GameplayQVA;
    // GameplayQVAData sets move and card together, so testing the move covers the card too.
    if (fighter.isReplaying || !counts.currentMoveQVA) return;
    const HealthManager& health = *fighter.m_healthManager;
    const eCardTier tier = counts.currentCardQVA->m_specialTier;
    const eBasicMoveType kind = counts.currentMoveQVA->m_basicType;
    if (IsSpecialOrCharge(tier)) {
        counts.DmgCardsQVA[tier] += static_cast<int>(health.m_TotalDamage);
        // Of the cards handled in this branch, only the charge goes on to count critical and
        // normal hits.
        if (tier == eCardTier::SP_CHARGE) CountChargeHit(counts, *fighter.m_GameplayQVA, health.m_isCriticalDmg);
    } else if (IsStrikeOrCharge(*counts.currentMoveQVA)) {
        CountHit(counts, health.m_isCriticalDmg);
        ++counts.BasicMovesQVA[kind];
        counts.DmgMovesQVA[counts.currentCardQVA->m_type] += static_cast<int>(health.m_TotalDamage);
        // A strike between two charges must not leave its successor a flag from the earlier one.
        counts.wasFirstChargeHitCrit = false;
    }
    // This figure is replaced, not added to, so the fractions cut off above don't build up in it:
    // two hits of 10.6 add only 20 to the sums by card or move.
    counts.totalDamageInFight = static_cast<int>(health.m_DamageInFight);
}
