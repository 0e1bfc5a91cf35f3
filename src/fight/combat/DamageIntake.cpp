// What a hit takes from a fighter: by the card that it belongs to, his block, and luck.
#include "core/balancing/GameVariables.h"
#include "determinism/services/Det.h"
#include "fight/cards/Card.h"
#include "fight/combat/HealthManager.h"
#include "fight/combat/Hit.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/moves/MoveInfo.h"
#include "fight/moves/MoveMapBase.h"
#include "roster/CharacterDetails.h"
#include "roster/abilities/eAbilityTriggerType.h"

#include <algorithm>

namespace {

/// The grip that a special begins with, or a reversal.
bool IsGrip(const MoveInfo& attack)
{
    return attack.m_reversalType == eReversalResult::INIT_1 || attack.m_reversalType == eReversalResult::INIT_2 ||
           attack.m_reversalType == eReversalResult::REACTION_REVERSE;
}

bool IsStrike(const Ptr<MoveInfo>& move)
{
    return move && move->m_reversalType == eReversalResult::BASIC &&
           (move->m_basicType == eBasicMoveType::T2T_ATTACK_TAP ||
            move->m_basicType == eBasicMoveType::T2T_ATTACK_SWIPE);
}

void TriggerForBoth(const ControlsScript& attacker, const ControlsScript& defender, eAbilityTriggerType trigger)
{
    attacker.m_CharacterDetailsRef->CheckForAbilityTriggers(attacker.playerNum, trigger);
    defender.m_CharacterDetailsRef->CheckForAbilityTriggers(defender.playerNum, trigger, true);
}

}

const ControlsScript& HealthManager::Attacker() const { return *m_myControlScript->opControlsScript; }

bool HealthManager::DamageMe(float& damage, Ptr<MoveInfo> attack, Ptr<Hit> hit, bool isBlocking, bool isCriticalValid,
                             bool isForced, bool isDrain)
{
    m_TotalDamage = std::exchange(damage, 0.0f);
    m_isCriticalDmg = false;
    critDamageDone = blockDamagePrevented = 0.0f;
    if (!attack && !isForced) return false;

    const bool isGrip = attack && IsGrip(*attack), isHold = attack && attack->m_reversalType == eReversalResult::LOOP;
    if (isGrip && hit && hit->unblockable) m_TotalDamage = 0.0f;
    if (!isForced) ScaleByCard(isGrip, isHold);
    m_TotalDamage *= m_QTEDamageBarMult;
    if (isBlocking)
        Block();
    else if (isCriticalValid && !isGrip && !isHold)
        TryCritical();
    m_TotalDamage *= m_ftueMultiplier;
    NoteBigDamage();
    LowerHealth();
    if (m_TotalDamage > 0.0f) Show(!isDrain || isCriticalValid);
    return true;
}

/// Strikes between specials count as their own cards. Absent: the hit counts as it is.
Ptr<Card> HealthManager::AttackingCard() const
{
    const Ptr<Card> card = Attacker().GetCurrentCard();
    const Ptr<MoveInfo>& move = Attacker().currentMove;
    if (!card) return nullptr;
    const bool isOther = card->isSpecial() || card->m_type == eMoveType::BLOCK;
    if (isOther && IsStrike(move) && !move->myButton.empty())
        return Attacker().GetMyMoveMap()->GetCardWitheMyButton(move->myButton.front());
    return card->m_type == eMoveType::BLOCK ? nullptr : card;
}

void HealthManager::ScaleByCard(bool isFixed, bool isHold)
{
    const Ptr<Card> card = AttackingCard();
    if (!card) return;
    const CharacterDetails& attacker = *Attacker().m_CharacterDetailsRef;
    const float perReversal = GameVariables::Instance().CardDamageVariables.m_DamageIncPerReversal;
    if (!isHold) m_TotalDamage *= 1.0f + perReversal * static_cast<float>(Attacker().m_iContReversalCount);
    m_TotalDamage *= card->GetDamage(isFixed, isHold, attacker) * attacker.m_DamageClassBonus;
}

void HealthManager::Block()
{
    if (KRN::IsInCinematicMode()) return;
    const float part = std::min(m_charBlockPercent * m_myControlScript->m_CharacterDetailsRef->m_enhanceBlock, 1.0f);
    blockDamagePrevented = m_TotalDamage * part;
    m_TotalDamage -= blockDamagePrevented;
}

void HealthManager::TryCritical()
{
    const CharacterDetails& attacker = *Attacker().m_CharacterDetailsRef;
    const float luck = Det::Rng().Range(0.0f, 1.0f);
    if (luck >= attacker.m_CritPercentClassBonus * attacker.m_enhanceCriticalRate) {
        m_TotalDamage *= attacker.m_enhanceCriticalDamageMiss;
        return;
    }
    m_isCriticalDmg = true;
    critDamageDone = m_TotalDamage * attacker.m_CritDamageClassBonus *
                     GameVariables::Instance().CardDamageVariables.DAMAGE_CRITICAL_HIT;
    m_TotalDamage = (m_TotalDamage + critDamageDone) * attacker.m_enhanceCriticalDamage;
    m_totalCritDamage += critDamageDone;
    ++m_totalNoOfCrits;
    TriggerForBoth(Attacker(), *m_myControlScript, eAbilityTriggerType::CRITICAL_HIT_SUCCESS);
}

void HealthManager::NoteBigDamage() const
{
    if (m_TotalDamage <= m_FullHealth * GameVariables::Instance().AbilityVariables.ABILITY_BIG_DAMAGE_THRESHOLD) return;
    if (KRN::IsInSpecial())
        m_myControlScript->opControlsScript->m_eSavedTriggerForBigDamage = true;
    else
        TriggerForBoth(Attacker(), *m_myControlScript, eAbilityTriggerType::BIG_DAMAGE);
}
