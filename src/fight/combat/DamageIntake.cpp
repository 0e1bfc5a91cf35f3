// How much health a hit takes: by its card, the block, a critical hit, and the abilities of both fighters.
#include "core/balancing/GameVariables.h"
#include "determinism/services/Det.h"
#include "fight/abilities/RunningAbilities.h"
#include "fight/abilities/Talents.h"
#include "fight/abilities/character/CharacterAbilities.h"
#include "fight/cards/Card.h"
#include "fight/combat/HealthManager.h"
#include "fight/combat/Hit.h"
#include "fight/combat/Invulnerable.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/flow/TrainingFightSetup.h"
#include "fight/kinds/eMatchType.h"
#include "fight/moves/MoveInfo.h"
#include "fight/moves/MoveMapBase.h"
#include "game/GameManager.h"

#include <algorithm>

namespace {

using Trigger = eAbilityTriggerType;
using Category = eAbilityCategoryType;

/// Whether the attack is a reversal, or the grip that begins a special.
bool IsPartOfHold(const MoveInfo& attack)
{
    return attack.m_reversalType == eReversalResult::INIT_1 || attack.m_reversalType == eReversalResult::INIT_2 ||
           attack.m_reversalType == eReversalResult::REACTION_REVERSE;
}

/// Whether the card belongs to a match that the first signature wins. Its move then ends the match, whatever its
/// damage.
bool IsOfEvent(const Ptr<Card>& card) { return card && IsForSignatures(card->m_isMatchSpecificMove); }

}

bool HealthManager::DamageMe(float& damage, Ptr<MoveInfo> attack, Ptr<Hit> hit, bool isBlocking, bool isCriticalValid,
                             bool isForced, bool isDrain)
{
    m_isCriticalDmg = false;
    critDamageDone = blockDamagePrevented = 0.0f;
    if ((isForced && IsTrainingHealthLocked()) || (!attack && !isForced)) {
        damage = m_TotalDamage = 0.0f;
        return false;
    }
    std::erase_if(damageModifierList_Self, [](const DamageModifier& modifier) { return !modifier.IsValid(); });
    ModifyRawDamage(damage, attack.Get());
    m_TotalDamage = damage;

    const bool isGrip = attack && IsPartOfHold(*attack),
               isHold = attack && attack->m_reversalType == eReversalResult::LOOP;
    const bool mayBeCritical = isCriticalValid && !isGrip && !isHold;
    const bool isShown = (!isDrain || mayBeCritical) && (isForced || !IsOfEvent(Attacker().GetCurrentCard()));
    if (isGrip && hit && hit->unblockable) m_TotalDamage = 0.0f;
    if (!isForced) ScaleByCard(isGrip, isHold);
    m_TotalDamage *= m_QTEDamageBarMult;
    const bool isBlocked = TryBlock(isBlocking);
    if (!isBlocked && mayBeCritical)
        TryCritical();
    else if (OpponentsCharacter().m_enhanceCriticalDamageFocus)
        m_TotalDamage *= GameVariables::Instance().AbilityVariables.ABILITY_NON_FOCUS_DAMAGE;
    ApplyDamageAbilities();
    m_TotalDamage = std::max(m_TotalDamage * m_ftueMultiplier, 0.0f);
    m_TotalDamageCached = m_TotalDamage;
    TriggerBigDamage();
    ReportDamageToQuests();
    if (SendBackBlocked(isBlocked, isShown)) return false;

    StoreAndRelease(isBlocked);
    ApplyHealthLost();
    LimitDamage();
    RaiseChildAbilities();
    LowerHealth();
    if (m_TotalDamage > 0.0f) Show(isShown);
    KeepUnhurt();
    TriggerDamageThreshold();
    damage = 0.0f;
    return true;
}

/// Applies the damage modifiers, the newest first.
void HealthManager::ModifyRawDamage(float& damage, const MoveInfo* attack) const
{
    for (size_t i = damageModifierList_Self.size(); i-- > 0;)
        if (attack && damageModifierList_Self[i].IsMatched(attack->m_basicType))
            damage = damageModifierList_Self[i].Apply(damage);
}

// --- By its card

/// The card that decides the hit's damage. A strike that is part of a special has a card of its own, which counts
/// instead of the special's. Null: the hit keeps its damage.
Ptr<Card> HealthManager::AttackingCard() const
{
    const Ptr<Card> card = Attacker().GetCurrentCard();
    const Ptr<MoveInfo>& move = Attacker().currentMove;
    if (!card) return nullptr;
    const bool isOther = card->isSpecial() || card->m_type == eMoveType::BLOCK;
    if (isOther && move && ControlsScript::IsT2TAttack(*move) && !move->myButton.empty())
        return Attacker().GetMyMoveMap()->GetCardWitheMyButton(move->myButton.front());
    return card->m_type == eMoveType::BLOCK ? nullptr : card;
}

void HealthManager::ScaleByCard(bool isFixed, bool isHold)
{
    const Ptr<Card> card = AttackingCard();
    if (!card) return;
    const float perReversal = GameVariables::Instance().CardDamageVariables.m_DamageIncPerReversal;
    if (!isHold) m_TotalDamage *= 1.0f + perReversal * static_cast<float>(Attacker().special.m_iContReversalCount);
    m_TotalDamage *= card->GetDamage(isFixed, isHold, OpponentsCharacter()) * OpponentsCharacter().m_DamageClassBonus;
}

// --- Blocked or not

/// Blocks the hit if the fighter blocks, or if an ability does so. Returns false if not, or if a talent of the attacker
/// goes through the block.
bool HealthManager::TryBlock(bool isBlocking)
{
    if (!isBlocking && !HasRunning(OwnCharacter(), Category::AUTOBLOCK)) return false;
    constexpr auto talent = eTalentType::TAP_SWIPE_IGNORE_BLOCK;
    const int attacker = Attacker().playerNum;
    const float chance = Talents::IsSeated(attacker) ? Talents::Chance(attacker, talent) : 1.0f;
    if (Det::Rng().Range(1.0f, 100.0f) <= chance) {
        Talents::ShowNotice(attacker, talent, eTalentNotification::TALENT_CRIT_IGNORE_BLOCK_RATE);
        return false;
    }
    Block();
    return true;
}

// --- Notifications

void HealthManager::TriggerBigDamage() const
{
    if (m_TotalDamage <= m_FullHealth * GameVariables::Instance().AbilityVariables.ABILITY_BIG_DAMAGE_THRESHOLD) return;
    if (KRN::IsInSpecial()) {
        Attacker().held.m_eSavedTriggerForBigDamage = true;
        return;
    }
    Attacker().TriggerAbilities(Trigger::BIG_DAMAGE);
}

void HealthManager::ReportDamageToQuests() const
{
    if (Attacker().isReplaying) return;
    if (!KRN::IsLocal(OwnFighter().playerNum) && m_CurrentHealth > 0.0f && OnDamageDone.Any())
        OnDamageDone(std::min(m_TotalDamage, m_CurrentHealth), OpponentsCharacter());
}

/// Triggers abilities that wait for a blow that exceeds a certain part of the attacker's strength.
void HealthManager::TriggerDamageThreshold() const
{
    const float threshold = OpponentsCharacter().damageThreshold;
    if (threshold == 0.0f || m_TotalDamage <= OpponentsCharacter().m_Damage * threshold) return;
    CharacterAbilities::CheckForAbilityTriggers(OwnCharacter(), OwnFighter().playerNum, Trigger::DAMAGE_THRESHOLD,
                                                true);
    CharacterAbilities::CheckForAbilityTriggers(OpponentsCharacter(), Attacker().playerNum, Trigger::DAMAGE_THRESHOLD);
}

// --- The health itself

void HealthManager::ApplyDirectDamage(float amount, bool isShown, float delaySeconds)
{
    KRN::DelaySynchronizedAction({this, &HealthManager::TakeDirectDamage, amount, isShown}, delaySeconds);
}

void HealthManager::TakeDirectDamage(float amount, bool isShown)
{
    m_TotalDamage = amount;
    critDamageDone = blockDamagePrevented = 0.0f;
    LowerHealth();
    Show(isShown);
    KeepUnhurt();
}

void HealthManager::LowerHealth()
{
    if (HasRunning(OwnCharacter(), Category::NO_DAMAGE)) m_TotalDamage = 0.0f;
    Change(-m_TotalDamage);
    m_DamageInFight += m_TotalDamage;
    if (HasNothingLeft()) m_DamageWhenDown += m_TotalDamage;
    TriggerLowHealth();
    ApplyFightingSpirit();
}

/// Adds this amount to the health; below 0, it is damage. Damage first reduces the additional health that an ability
/// has given.
void HealthManager::Change(float amount)
{
    float& extra = m_AbilityTemporaryCurrentHealth;
    if (extra > 0.0f) {
        extra = std::min(extra + amount, m_AbilityTemporaryMaxHealth);
        amount = std::min(extra, 0.0f);
        extra = std::max(extra, 0.0f);
    }
    m_CurrentHealth = std::clamp(m_CurrentHealth + amount, 0.0f, m_FullHealth);
}

void HealthManager::TriggerLowHealth()
{
    if (FactorHealth() > GameVariables::Instance().GameplayVariables.PIN_HEALTH_QTE) return;
    if (KRN::IsInSpecial()) {
        Attacker().held.m_eSavedTriggerForHealth = true;
        return;
    }
    OwnFighter().TriggerAbilities(Trigger::LOW_HEALTH);
}

/// Restores the health of fighters who can't be hurt: in some trainings, and by a developer's choice.
void HealthManager::KeepUnhurt()
{
    if (!IsTrainingHealthLocked() && !isInvulnerable[static_cast<size_t>(OwnFighter().playerNum - 1)]) return;
    m_TotalDamage = 0.0f;
    m_CurrentHealth = m_FullHealth * (OwnFighter().playerNum == 1 ? TrainingFightSetup::PlayersHealth() : 1.0f);
    UpdateHealthBarUI(0.0f);
}
