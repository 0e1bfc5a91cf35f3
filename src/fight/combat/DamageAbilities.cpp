// How the abilities of both fighters change a hit that has landed: it may become stronger or weaker, be stored, or be
// sent back.
#include "determinism/services/Det.h"
#include "fight/abilities/AbilityModifierRules.h"
#include "fight/abilities/AdvanceAbility.h"
#include "fight/abilities/RunningAbilities.h"
#include "fight/abilities/Talents.h"
#include "fight/cards/Card.h"
#include "fight/combat/HealthManager.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/episodes/EpisodeData.h"
#include "fight/moves/MoveInfo.h"
#include "game/GameManager.h"

#include <algorithm>
#include <cmath>

namespace {

using Category = eAbilityCategoryType;

constexpr float payBackSeconds = 10.0f;
constexpr float chainSeconds = 5.0f;
constexpr float leftOfAll = 0.05f; // the part of a hit that is left over if abilities would take away all of it

float Stacks(const AbilityBase& ability) { return static_cast<float>(ability.ActiveCount()); }

/// Returns the sum of the parameters of the category's running abilities for which `fits` is true. An ability's
/// parameter is added once for each of its stacks.
template <class Fits> float Sum(const CharacterDetails& character, Category category, Fits fits)
{
    float sum = 0.0f;
    ForEachRunning(character, category, [&](const AbilityBase& ability) {
        if (fits(ability)) sum += ability.Param1() * Stacks(ability);
    });
    return sum;
}
float Sum(const CharacterDetails& character, Category category)
{
    return Sum(character, category, [](const AbilityBase&) { return true; });
}

/// The properties of a hit that matter for abilities.
struct HitKind
{
    bool isAny = false; // whether the hit belongs to a card, whichever it is
    bool isTap = false;
    bool isSwipe = false;
    eCardTier tier = eCardTier::NONE;

    explicit HitKind(const Ptr<Card>& card)
        : isAny(card), isTap(card && card->m_type == eMoveType::TAP), isSwipe(card && card->m_type == eMoveType::SWIPE),
          tier(card ? card->m_specialTier : eCardTier::NONE)
    {}
    bool IsStrike() const { return isTap || isSwipe; }
    bool IsStrikeOrCharge() const { return IsStrike() || tier == eCardTier::SP_CHARGE; }
};

/// Whether the match belongs to an event. Matches outside of episodes count as events, too.
bool IsEvent()
{
    const GameManager* game = GameManager::m_instance;
    return !game || !game->m_currentEpisode || game->m_currentEpisode->m_showType != eShowType::NONE;
}

/// Returns the record from which an ability with a sequence of actions was made; null for other abilities. The record
/// may say that the ability only works with a certain card, or against a certain opponent.
const AdvanceAbilityData* DesignOf(const AbilityBase& ability)
{
    const auto* advance = dynamic_cast<const AdvanceAbility*>(&ability);
    return advance ? &advance->Design() : nullptr;
}

}

// --- Stronger and weaker

void HealthManager::IncreaseDamageBy(Category category, bool condition)
{
    if (!condition) return;
    float sum = 0.0f;
    ForEachRunning(OpponentsCharacter(), category, [&](AbilityBase& ability) {
        if (ability.hasModifier()) ++ability.TempDamageHitCount;
        const ModifiedEffect effect = AbilityModifierRules::Evaluate(ability, 1.0f);
        const float param = GameManager::OverrideAbilityParam(category) ? 1.0f : ability.Param1();
        if (!effect.isPlain) sum += effect.param * param * Stacks(ability);
        ability.Glow();
    });
    m_TotalDamage += sum * m_TotalDamage;
}

void HealthManager::ReduceDamageBy(Category category, bool condition)
{
    if (!condition) return;
    float sum = 0.0f;
    ForEachRunning(OwnCharacter(), category, [&](AbilityBase& ability) {
        const ModifiedEffect effect = AbilityModifierRules::Evaluate(ability, 0.0f);
        const float more = effect.isPlain ? 0.0f : effect.Capped(effect.param);
        if (!effect.isPlain && effect.operatorType == eOperatorType::MULTIPLICATIVE)
            sum = ability.Param1() * Det::Math().PowInt(more + 1.0f, ability.ActiveCount());
        else
            sum += (ability.Param1() + more) * Stacks(ability);
        ability.Glow();
    });
    m_TotalDamage *= sum > 1.0f ? leftOfAll : 1.0f - sum;
}

void HealthManager::ApplyDamageAbilities()
{
    const Ptr<Card> card = Attacker().GetCurrentCard(), last = OwnFighter().GetLastCard();
    const HitKind hit(card);
    IncreaseDamageBy(Category::DAMAGE);
    IncreaseDamageBy(Category::DAMAGE_DOUBLE);
    IncreaseDamageBy(Category::SAME_MOVE_DMG_INC, card && last && card->m_type == last->m_type);
    if (hit.isAny) {
        StrengthenPayback();
        IncreaseDamageBy(Category::DAMAGE_CHARGE, hit.tier == eCardTier::SP_CHARGE);
        IncreaseDamageBy(Category::DAMAGE_SPECIAL, hit.tier == eCardTier::SP_SHARED);
        if (IsSpecial(hit.tier)) {
            ApplySpecialChain();
            IncreaseDamageBy(Category::DAMAGE_SUBMISSION, card->m_isSubmission);
        }
        IncreaseDamageBy(Category::DAMAGE_T2T, hit.IsStrike());
        IncreaseDamageBy(Category::DAMAGE_DOUBLE_LIGHT, hit.isTap);
        IncreaseDamageBy(Category::DAMAGE_DOUBLE_HEAVY, hit.isSwipe);
        IncreaseDamageBy(Category::DAMAGE_SIGNATURE, hit.tier == eCardTier::SP_SIGNATURE);
        IncreaseDamageBy(Category::DAMAGE_SUPER, hit.tier == eCardTier::SP_SUPER);
        IncreaseDamageBy(Category::DAMAGE_ALL_AFTER_SUBMISSION, OwnFighter().special.bHasSubmission);
        IncreaseDamageBy(Category::INCREASE_DAMAGE_IN_EVENT, IsEvent());

        const auto isForIcon = [&](const AbilityBase& ability) {
            const AdvanceAbilityData* design = DesignOf(ability);
            return design && design->m_CardIcon != eCardIcon::NONE && design->m_CardIcon == card->m_icon;
        };
        const auto isForClass = [&](const AbilityBase& ability) {
            const AdvanceAbilityData* design = DesignOf(ability);
            return design && design->m_OpponentColors == OwnCharacter().m_characterColors;
        };
        m_TotalDamage *= 1.0f + Sum(OpponentsCharacter(), Category::DAMAGE_MOVE_TYPE, isForIcon);
        if (hit.IsStrikeOrCharge()) {
            m_TotalDamage *= 1.0f + Sum(OpponentsCharacter(), Category::DAMAGE_T2T_CRG_OPP_CLASS, isForClass);
            m_TotalDamage *= 1.0f + Sum(OpponentsCharacter(), Category::DAMAGE_T2T_CHARGE);
        }
        IncreaseDamageBy(Category::DAMAGE_ALL_ON_HEALTH_HIGH,
                         m_CurrentHealth < Attacker().m_healthManager->m_CurrentHealth);
    }
    ApplyReductions();
    if (hit.isAny) ApplyChain();
}

void HealthManager::ApplyReductions()
{
    const HitKind hit(Attacker().GetCurrentCard());
    ReduceDamageBy(Category::REDUCE_DAMAGE, hit.isAny);
    ReduceDamageBy(Category::REDUCE_DAMAGE_LIGHT, hit.isTap);
    ReduceDamageBy(Category::REDUCE_DAMAGE_HEAVY, hit.isSwipe);
    ReduceDamageBy(Category::REDUCE_DAMAGE_T2T, hit.IsStrike());
    ReduceDamageBy(Category::REDUCE_DAMAGE_CHARGE, hit.tier == eCardTier::SP_CHARGE);
    ReduceDamageBy(Category::REDUCE_DAMAGE_SPECIAL, hit.tier == eCardTier::SP_SHARED);
    ReduceDamageBy(Category::REDUCE_DAMAGE_SIGNATURE, hit.tier == eCardTier::SP_SIGNATURE);
    ReduceDamageBy(Category::REDUCE_DAMAGE_SUPER, hit.tier == eCardTier::SP_SUPER);
    ReduceDamageBy(Category::REDUCE_DAMAGE_T2T_CHARGE, hit.IsStrikeOrCharge());
}

// --- Rows of hits

/// Makes a hit stronger, by an ability, if the attacker was struck shortly before and strikes back. Works once.
void HealthManager::StrengthenPayback()
{
    constexpr auto category = Category::DAMAGE_T2T_CHARGE_ON_OPPHIT;
    HealthManager& attacker = *Attacker().m_healthManager;
    const float now = Det::Clock().UnscaledTime();
    if (HitKind(Attacker().GetCurrentCard()).IsStrikeOrCharge() && HasRunning(OwnCharacter(), category)) {
        attacker.b_AbilityT2TChargeHit = true;
        attacker.m_abilityT2TChargeHitTimer = now;
        b_AbilityT2TChargeHit = false;
    }
    if (m_abilityT2TChargeHitTimer == 0.0f || !HasRunning(OpponentsCharacter(), category)) return;
    const float elapsed = now - m_abilityT2TChargeHitTimer;
    if (elapsed > payBackSeconds) {
        attacker.resetAbilityVariables(category);
    } else if (elapsed > 0.0f && b_AbilityT2TChargeHit && !attacker.b_AbilityT2TChargeHit) {
        m_TotalDamage *= 1.0f + Sum(OpponentsCharacter(), category);
        attacker.b_AbilityT2TChargeHit = true;
    }
}

/// Makes the hit stronger, by an ability, the more light or heavy hits have landed in a row.
void HealthManager::ApplyChain()
{
    HealthManager& attacker = *Attacker().m_healthManager;
    const eMoveType type = Attacker().GetCurrentCard()->m_type;
    const bool goesOn = (type == eMoveType::TAP || type == eMoveType::SWIPE) && type == m_hitChainOppPreviousMove;
    const bool begins = attacker.m_t2tChainBonusCount == 0 && m_hitChainOppPreviousMove == eMoveType::MAX;
    const float sum = Sum(OpponentsCharacter(), Category::TAP_SWIPE_HITCHAIN), now = Det::Clock().UnscaledTime();
    const bool isTooLate = now - attacker.m_chainbonusCountTimer >= chainSeconds && attacker.m_t2tChainBonusCount >= 2;
    if ((!goesOn && !begins) || sum == 0.0f || isTooLate) {
        attacker.m_t2tChainBonusCount = 0;
        attacker.m_chainbonusCountTimer = 0.0f;
        m_hitChainOppPreviousMove = eMoveType::MAX;
        return;
    }
    m_hitChainOppPreviousMove = type;
    attacker.m_chainbonusCountTimer = now;
    ++attacker.m_t2tChainBonusCount;
    m_TotalDamage *= 1.0f + sum * static_cast<float>(attacker.m_t2tChainBonusCount);
}

/// Makes the hit stronger, by an ability, the more of the attacker's specials have succeeded in a row.
void HealthManager::ApplySpecialChain()
{
    int& count = Attacker().m_healthManager->m_SpecialChainBonusCount;
    if (!HasRunning(OpponentsCharacter(), Category::SP_CUMULATIVE_BONUS)) {
        count = 0;
        return;
    }
    m_TotalDamage *= 1.0f + Sum(OpponentsCharacter(), Category::SP_CUMULATIVE_BONUS) * static_cast<float>(count);
    const Ptr<MoveInfo>& move = Attacker().currentMove;
    if (move && move->m_reversalType == eReversalResult::SUCCESS) ++count;
    if (move && move->m_reversalType == eReversalResult::REACTION_REVERSE) count = 0;
}

void HealthManager::resetAbilityVariables(Category category)
{
    switch (category) {
    case Category::DAMAGE_T2T_CHARGE_ON_OPPHIT:
        for (HealthManager* health : {this, Attacker().m_healthManager.Get()}) {
            health->b_AbilityT2TChargeHit = false;
            health->m_abilityT2TChargeHitTimer = 0.0f;
        }
        break;
    case Category::SP_CUMULATIVE_BONUS:
        m_SpecialChainBonusCount = 0;
        break;
    case Category::TAP_SWIPE_HITCHAIN:
        m_t2tChainBonusCount = 0;
        m_chainbonusCountTimer = 0.0f;
        m_hitChainOppPreviousMove = eMoveType::MAX;
        break;
    default:
        break;
    }
}

// --- Sent back, stored and held off

/// Lets the attacker take the damage of a blocked blow, if an ability of the defender sends it back. Returns whether
/// one did.
bool HealthManager::SendBackBlocked(bool isBlocked, bool isShown)
{
    const HitKind hit(Attacker().GetCurrentCard());
    if (!isBlocked || !hit.IsStrike()) return false;
    const int times =
        CountStacks(OwnCharacter(), Category::REFLECT_DMG) +
        2 * CountStacks(OwnCharacter(), hit.isTap ? Category::REFLECT_DOUBLE_LIGHT : Category::REFLECT_DOUBLE_HEAVY);
    if (times == 0) return false;
    Attacker().m_healthManager->ApplyDirectDamage(m_TotalDamage * static_cast<float>(times), isShown);
    return true;
}

/// Stores damage that the fighter has blocked, and releases it with the fighter's next charge.
void HealthManager::StoreAndRelease(bool isBlocked)
{
    const HitKind hit(Attacker().GetCurrentCard());
    const int stacks = CountStacks(OwnCharacter(), Category::RELEASE_DMG_CHARGE);
    if (stacks == 0)
        m_StoredDmg = 0.0f;
    else if (isBlocked && hit.IsStrike())
        m_StoredDmg += m_TotalDamage * static_cast<float>(stacks);
    if (hit.tier == eCardTier::SP_CHARGE && HasRunning(OpponentsCharacter(), Category::RELEASE_DMG_CHARGE))
        m_TotalDamage += std::exchange(Attacker().m_healthManager->m_StoredDmg, 0.0f);
}

/// Makes the hit stronger, by an ability, the more health the attacker has lost since that ability began.
void HealthManager::ApplyHealthLost()
{
    constexpr auto category = Category::HEALTH_BASED_DAMAGE;
    const int mine = CountStacks(OwnCharacter(), category, true),
              theirs = CountStacks(OpponentsCharacter(), category, true);
    m_HealthLostDuringAbility = mine > 0 ? m_HealthLostDuringAbility + m_TotalDamage * static_cast<float>(mine) : 0.0f;
    const float lost = Attacker().m_healthManager->m_HealthLostDuringAbility / m_FullHealth;
    if (theirs > 0 && lost > 0.0f) m_TotalDamage *= 1.0f + 2.0f * lost * static_cast<float>(theirs);
}

/// Limits the damage of a hit to the most that a protected fighter can take.
void HealthManager::LimitDamage()
{
    float most = 0.0f;
    ForEachRunning(OwnCharacter(), Category::PROTECTION, [&](const AbilityBase& ability) {
        most = m_FullHealth * Det::Math().PowInt(ability.Param1(), ability.ActiveCount());
    });
    if (most > 0.0f) m_TotalDamage = std::min(m_TotalDamage, most);
}

/// Strengthens abilities that can only begin after another one (their parent), if the parent lets them grow with each
/// hit that the fighter takes.
void HealthManager::RaiseChildAbilities()
{
    constexpr float most = 100.0f;
    if (m_TotalDamage <= 0.0f) return;
    ForEachRunning(OwnCharacter(), Category::INC_CHILD_ABILITY_PARAM, [&](AbilityBase& parent) {
        for (const Ptr<AbilityBase>& child : OwnCharacter().m_MyCharAdvAbilities) {
            if (!child->IsActive() || child->m_ParentAbility.Get() != &parent) continue;
            for (float* param : {&child->m_AbilityParam1, &child->m_AbilityParam1Max, &child->m_AbilityParamPassive})
                *param = std::min(*param + parent.m_AbilityParam1, most);
            child->ModifyAbilityParams();
            if (child->m_eAbilityType == Category::MAX_HEALTH) ProcessFullHealth();
            break;
        }
        parent.Glow();
    });
}

/// Lets the fighter's hits do more damage, by a talent, while less than half of the health is left.
void HealthManager::ApplyFightingSpirit()
{
    constexpr auto talent = eTalentType::INCREASE_ATTACK_WHEN_HEALTH_BELOW_50_PERCENT;
    const int player = OwnFighter().playerNum;
    float& damage = OwnCharacter().m_DamageClassBonus;
    const bool isRaised = m_OriginalDamageClassBonus >= 0.0f, isWeak = FactorHealth() < 0.5f;
    if (isWeak == isRaised || !Talents::Owns(player, talent)) return;
    if (!isWeak) {
        damage = std::exchange(m_OriginalDamageClassBonus, -1.0f);
        return;
    }
    m_OriginalDamageClassBonus = damage;
    damage = Talents::RaisedBy(player, talent, damage);
    Talents::ShowNotice(player, talent, eTalentNotification::TALENT_INC_ATK_BELOW_50_PERC);
}
