// How much of a hit a block stops, and how much a critical hit adds, with the abilities and talents of both fighters.
#include "determinism/services/Det.h"
#include "fight/abilities/AbilityModifierRules.h"
#include "fight/abilities/RunningAbilities.h"
#include "fight/abilities/Talents.h"
#include "fight/cards/Card.h"
#include "fight/combat/HealthManager.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "roster/stats/InFight.h"

#include <algorithm>
#include <cmath>

namespace {

using Category = eAbilityCategoryType;

// Both overloads return false for a null card, so without a current card a hit counts as neither
// light nor heavy and belongs to no tier.
bool IsCardOfType(const Ptr<Card>& card, eMoveType type) { return card && card->m_type == type; }
bool IsCardOfType(const Ptr<Card>& card, eCardTier tier) { return card && card->m_specialTier == tier; }

float Power(float base, int exponent) { return Det::Math().PowInt(base, exponent); }
/// The value times the factor of an ability; a factor of 0 changes nothing.
float TimesIfPositive(float value, float factor) { return factor > 0.0f ? value * factor : value; }

/// Adds up the first parameters of the category's running abilities. An ability that runs several times at once counts
/// as often.
float StackedSum(const CharacterDetails& character, Category category)
{
    // An ability with parameter 0.1 that runs three times adds 0.3. The loop also calls Glow, so
    // this is more than a query: call it only when the sum is put to use.
    float sum = 0.0f;
    ForEachRunning(character, category, [&](AbilityBase& ability) {
        sum += ability.Param1() * static_cast<float>(ability.ActiveCount());
        ability.Glow();
    });
    return sum;
}

/// Returns what is left of the value after abilities have taken away this part of it.
float ReducedByPart(float value, float part) { return value * (1.0f - std::clamp(part, 0.0f, 1.0f)); }

/// Returns the part of a hit that a block stops, raised by the defender's abilities for better blocks.
float ImprovedBlock(float part, const CharacterDetails& defender)
{
    ForEachRunning(defender, Category::INCREASE_BLOCK, [&](AbilityBase& ability) {
        const ModifiedEffect effect = AbilityModifierRules::Evaluate(ability, 0.0f);
        const float param = ability.Param1();
        const int stacks = ability.ActiveCount();
        // Each ability works on the result of the one before. In the plain case, stacks multiply:
        // 0.4 with parameter 1.2 and two stacks becomes 0.4 * 1.44 = 0.576.
        if (effect.isPlain) {
            part = TimesIfPositive(part, Power(param, stacks));
        } else if (effect.operatorType == eOperatorType::ADDITIVE) {
            // Stacks add up here: 0.4 with parameters 0.05 and 0.05 and two stacks comes to 0.6
            // before the cap. The lower bound of 0 means that the ability can't worsen the block.
            part = effect.Capped(part + std::max((param + effect.param) * static_cast<float>(stacks), 0.0f));
        } else {
            // Only the effect's share grows with the stacks, while the ability's own parameter
            // counts once: 1.2 with an effect of 0.1 and two stacks gives the factor 1.2 * 1.21 =
            // 1.452.
            part = effect.Capped(TimesIfPositive(part, param * Power(effect.param + 1.0f, stacks)));
        }
        ability.Glow();
    });
    // A part above 1 would stop more than the whole hit and leave negative damage.
    return std::min(part, 1.0f);
}

/// Returns the part of a hit that a block stops, lowered by the attacker's abilities against blocks.
float WeakenedBlock(float part, const CharacterDetails& attacker, Category category)
{
    ForEachRunning(attacker, category, [&](AbilityBase& ability) {
        const ModifiedEffect effect = AbilityModifierRules::Evaluate(ability, 0.0f);
        const float param = ability.Param1();
        const int stacks = ability.ActiveCount();
        if (!effect.isPlain && effect.operatorType == eOperatorType::ADDITIVE)
            part -= std::max(Power(param + effect.param, stacks), 0.0f);
        else
            part = TimesIfPositive(part, Power(param * (effect.isPlain ? 1.0f : 1.0f + effect.param), stacks));
        ability.Glow();
    });
    // Without this bound, a block weakened below 0 would add damage to the hit.
    return std::max(part, 0.0f);
}

// Sums up the category's abilities first and then raises the rate once, in proportion to itself:
// 0.2 with a sum of 0.5 becomes 0.3. Plain effects add nothing, a negative sum is ignored, and a
// rate of 0 stays 0.
float RaisedRate(float rate, const CharacterDetails& attacker, Category category)
{
    float sum = 0.0f;
    ForEachRunning(attacker, category, [&](AbilityBase& ability) {
        const ModifiedEffect effect = AbilityModifierRules::Evaluate(ability, 1.0f);
        if (effect.isPlain) return;
        sum += effect.param * ability.Param1() * static_cast<float>(ability.ActiveCount());
        ability.Glow();
    });
    return sum > 0.0f ? rate + sum * rate : rate;
}

// Unlike RaisedRate, applies each ability to the damage that the previous one has already raised:
// two increases of 0.5 turn 1 into 1.5 and then 2.25.
float RaisedDamage(float damage, const CharacterDetails& attacker, Category category)
{
    ForEachRunning(attacker, category, [&](AbilityBase& ability) {
        const ModifiedEffect effect = AbilityModifierRules::Evaluate(ability, 1.0f);
        const float stacks = static_cast<float>(ability.ActiveCount());
        float more = effect.param * ability.Param1() * stacks;
        if (effect.operatorType == eOperatorType::ADDITIVE)
            more = (ability.Param1() + (effect.param > 1.0f ? effect.param - 1.0f : effect.param)) * stacks;
        if (!effect.isPlain) damage += damage * std::max(effect.Capped(more), 0.0f);
        ability.Glow();
    });
    return damage;
}

}

// --- Blocks

void HealthManager::Block()
{
    // This object belongs to the fighter who is hit, so OwnCharacter is the defender and
    // OpponentsCharacter the attacker. An attacker who pierces the block leaves m_TotalDamage as
    // it was.
    const Ptr<Card> card = Attacker().GetCurrentCard();
    const bool isLight = IsCardOfType(card, eMoveType::TAP), isHeavy = IsCardOfType(card, eMoveType::SWIPE);
    if (KRN::IsInCinematicMode() || (isLight && HasRunning(OpponentsCharacter(), Category::PIERCE_BLOCK_LIGHT)) ||
        (isHeavy && HasRunning(OpponentsCharacter(), Category::PIERCE_BLOCK_HEAVY)))
        return;
    // Improvements come first and are limited to 1, so the attacker's reductions never start from
    // more than a full block. A light or heavy hit can be weakened twice, by the general category
    // and by its own.
    float part = ImprovedBlock(m_charBlockPercent * OwnCharacter().m_enhanceBlock, OwnCharacter());
    part = WeakenedBlock(part, OpponentsCharacter(), Category::REDUCE_BLOCK);
    if (isLight) part = WeakenedBlock(part, OpponentsCharacter(), Category::REDUCE_BLOCK_LIGHT);
    if (isHeavy) part = WeakenedBlock(part, OpponentsCharacter(), Category::REDUCE_BLOCK_HEAVY);
    // With 100 damage and a part of 0.4, the block stops 40 and 60 remain. The remainder then
    // takes the same factor as a hit that isn't critical.
    blockDamagePrevented = m_TotalDamage * part;
    m_TotalDamage = (m_TotalDamage - blockDamagePrevented) * OpponentsCharacter().m_enhanceCriticalDamageMiss;
    BlockPerfectly();
}

/// If the player has the talent for it, a blocked hit sometimes does no damage at all, by chance.
void HealthManager::BlockPerfectly()
{
    constexpr auto talent = eTalentType::NO_DAMAGE_WHEN_BLOCKED;
    const int player = OwnFighter().playerNum;
    // The draw must not exceed the chance: at 25, a draw of 20 succeeds and 30 fails. A chance of
    // 0 never succeeds, because the draw starts at 1. No number is drawn for a player who isn't
    // seated.
    if (!Talents::IsSeated(player) || Det::Rng().Range(1.0f, 100.0f) > Talents::Chance(player, talent)) return;
    m_TotalDamage = 0.0f;
    Talents::ShowNotice(player, talent, eTalentNotification::TALENT_PERFECT_BLOCK);
}

// --- Critical hits

void HealthManager::TryCritical()
{
    const float luck = Det::Rng().Range(0.0f, 1.0f);
    // A rate of 0 or less never gives a critical hit, as the draw is at least 0.
    if (luck >= CriticalRate()) {
        m_TotalDamage *= OpponentsCharacter().m_enhanceCriticalDamageMiss;
        return;
    }
    m_isCriticalDmg = true;
    ArmCriticalEffects();
    // If CriticalExtra returns 0.5, a hit of 100 adds 50. This amount and the running total leave
    // out m_enhanceCriticalDamage, which is applied to the whole hit below.
    critDamageDone = m_TotalDamage * InFight::CriticalExtra(CriticalDamage());
    m_totalCritDamage += critDamageDone;
    ++m_totalNoOfCrits;
    // The extra damage is already fixed here, so abilities that this starts can't change it. The
    // attacker's factor is read afterwards.
    Attacker().TriggerAbilities(eAbilityTriggerType::CRITICAL_HIT_SUCCESS);
    m_TotalDamage = (m_TotalDamage + critDamageDone) * OpponentsCharacter().m_enhanceCriticalDamage;
}

/// Called after a critical hit: lets those abilities of the attacker begin that wait for one, to make the opponent
/// bleed or to heal the attacker.
void HealthManager::ArmCriticalEffects()
{
    // Both abilities are the attacker's, but the bleeding is armed on this fighter and the healing
    // on the attacker's own health manager.
    if (HasRunning(OpponentsCharacter(), Category::HEALTH_BLEED_ON_CRIT)) m_bleed.isArmed = true;
    if (HasRunning(OpponentsCharacter(), Category::HEALTH_REGEN_ON_CRIT))
        Attacker().m_healthManager->m_regeneration.isArmed = true;
}

// Builds the chance in stages: class bonus, increases by the attacker, reductions, then certain
// hits. The result isn't limited to the range from 0 to 1; TryCritical only compares it with its
// draw.
float HealthManager::CriticalRate() const
{
    const Ptr<Card> card = Attacker().GetCurrentCard();
    const CharacterDetails &attacker = OpponentsCharacter(), &defender = OwnCharacter();
    float rate = attacker.m_CritPercentClassBonus * attacker.m_enhanceCriticalRate;
    const auto raise = [&](Category category, bool condition = true) {
        if (condition) rate = RaisedRate(rate, attacker, category);
    };
    // Each category raises the result of the one before, so two categories with a sum of 0.5 each
    // turn 0.2 into 0.3 and then 0.45.
    raise(Category::CRITICAL_RATE);
    raise(Category::CRITICAL_ALL);
    raise(Category::CRIT_RATE_UP_CRIT_DMG_UP);
    raise(Category::CRITICAL_RATE_CHARGE, IsCardOfType(card, eCardTier::SP_CHARGE));
    raise(Category::CRITICAL_RATE_SP, IsCardOfType(card, eCardTier::SP_SHARED));
    raise(Category::CRITICAL_RATE_SIGNATURE, IsCardOfType(card, eCardTier::SP_SIGNATURE));
    raise(Category::CRITICAL_RATE_LIGHT, IsCardOfType(card, eMoveType::TAP));
    raise(Category::CRITICAL_RATE_HEAVY, IsCardOfType(card, eMoveType::SWIPE));

    constexpr float lessPerStack = 0.05f, mostLess = 0.99f;
    rate = ReducedByPart(rate, StackedSum(defender, Category::REDUCE_CRITICAL_ALL));
    const int healingStacks = CountStacks(attacker, Category::HEALTH_REGEN_CRIT_DMG_UP_CRIT_RATE_DOWN);
    // Three stacks take off 0.15 of the rate. From 20 stacks on, the limit of 0.99 still leaves a
    // hundredth of it.
    rate = ReducedByPart(rate, std::min(lessPerStack * static_cast<float>(healingStacks), mostLess));
    rate = ReducedByPart(rate, StackedSum(defender, Category::REDUCE_CRITICAL_RATE));
    // Other cards, and hits without a card, end here: the certain critical hits and the last
    // reduction below don't concern them.
    if (!card || !IsSpecialOrCharge(card->m_specialTier)) return rate;

    const auto isCertain = [&](Category category, eCardTier tier) {
        return IsCardOfType(card, tier) && HasRunning(attacker, category);
    };
    // Supers have no category of their own here, so only CRITICAL_NEXT_ALL makes them certain.
    if (HasRunning(attacker, Category::CRITICAL_NEXT_ALL) ||
        isCertain(Category::CRITICAL_NEXT_CHARGE, eCardTier::SP_CHARGE) ||
        isCertain(Category::CRITICAL_NEXT_SPECIAL, eCardTier::SP_SHARED) ||
        isCertain(Category::CRITICAL_NEXT_SIGNATURE, eCardTier::SP_SIGNATURE))
        rate = 1.0f;
    // Applies even to a rate that was just set to 1: a sum of 0.3 leaves 0.7. A negative sum can't
    // raise the rate.
    return rate - rate * std::max(StackedSum(attacker, Category::REDUCE_CRITICAL_RATE_MANAGER), 0.0f);
}

// Starts from the attacker's class bonus, raises it category by category, then lowers it by the
// defender's abilities and talent.
float HealthManager::CriticalDamage() const
{
    const Ptr<Card> card = Attacker().GetCurrentCard();
    const bool isLight = IsCardOfType(card, eMoveType::TAP), isHeavy = IsCardOfType(card, eMoveType::SWIPE);
    float damage = OpponentsCharacter().m_CritDamageClassBonus;
    const auto raise = [&](Category category, bool condition = true) {
        if (condition) damage = RaisedDamage(damage, OpponentsCharacter(), category);
    };
    raise(Category::CRITICAL_DAMAGE);
    raise(Category::CRITICAL_ALL);
    raise(Category::CRIT_RATE_UP_CRIT_DMG_UP);
    raise(Category::CRITICAL_DAMAGE_SPECIAL, IsCardOfType(card, eCardTier::SP_SHARED));
    raise(Category::CRITICAL_DAMAGE_T2T, isLight || isHeavy);
    raise(Category::CRITICAL_DAMAGE_LIGHT, isLight);
    raise(Category::CRITICAL_DAMAGE_HEAVY, isHeavy);
    raise(Category::CRITICAL_DAMAGE_CHARGE, IsCardOfType(card, eCardTier::SP_CHARGE));
    raise(Category::CRITICAL_DAMAGE_SIGNATURE, IsCardOfType(card, eCardTier::SP_SIGNATURE));
    damage = ReducedByPart(damage, StackedSum(OwnCharacter(), Category::REDUCE_CRITICAL_ALL));
    damage = ReducedByPart(damage, StackedSum(OwnCharacter(), Category::REDUCE_CRITICAL_DAMAGE));

    // A talent takes off a part of the critical damage for each whole tenth of the defender's block.
    const float tenths = std::floor(OwnCharacter().m_BlockPrevent / 0.1f);
    const float raised = Talents::RaisedBy(OwnFighter().playerNum, eTalentType::REDUCE_CRIT_DAMAGE_FROM_BLOCK, tenths);
    // RaisedBy is given the tenths as its base, so the difference is the talent's own share. If it
    // returns 3.15 for 3, the damage falls by 0.15 of itself; if it returns 3, nothing changes.
    return std::max(damage - damage * (raised - tenths), 0.0f);
}
