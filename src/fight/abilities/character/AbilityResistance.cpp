// The running abilities that protect their fighter from others.
#include "determinism/services/Det.h"
#include "engine/base/Contains.h"
#include "fight/abilities/AbilityBase.h"
#include "fight/abilities/character/CharacterAbilities.h"
#include "fight/events/NoticeEvents.h"
#include "roster/CharacterDetails.h"

namespace {

using enum eAbilityCategoryType;

// One rule: while an ability of the counter category runs on a fighter, abilities of the resisted
// categories don't take hold on that fighter.
struct Resistance
{
    // The category to look for among the protected fighter's abilities, not the one that arrives.
    eAbilityCategoryType counter;
    // The categories that are turned away. One category may stand in several rules: STUN is listed
    // under both NO_DEBUFFS and NO_STUN.
    std::vector<eAbilityCategoryType> resisted;
};

/// The kinds of resistance, in the order in which they are checked; the first one that runs decides.
const std::vector<Resistance>& Resistances()
{
    // Built at the first call and deliberately never destroyed, so no code that runs at exit can
    // meet a table that is already gone. The order of the entries is part of the behaviour: with
    // both NO_DEBUFFS and NO_STUN running, a STUN is credited to NO_DEBUFFS, which stands first.
    // Some categories resist each other, such as AUTO_REVERSE_ALL and NO_REVERSE_ALL, so whichever
    // is already running keeps the other out.
    static const auto& rules = *new std::vector<Resistance>{
        {NO_DEBUFFS,
         {ENERGY_BLEED,
          ENERGY_STEAL,
          HEALTH_BLEED,
          HEALTH_STEAL,
          REDUCE_DAMAGE,
          REDUCE_DAMAGE_LIGHT,
          REDUCE_DAMAGE_HEAVY,
          REDUCE_DAMAGE_T2T,
          REDUCE_DAMAGE_CHARGE,
          REDUCE_DAMAGE_SPECIAL,
          REDUCE_DAMAGE_SUPER,
          REDUCE_DAMAGE_SIGNATURE,
          REDUCE_BLOCK,
          REDUCE_CRITICAL_DAMAGE,
          REDUCE_CRITICAL_RATE,
          NO_REVERSE_ALL,
          NO_REVERSE_CHARGE,
          NO_REVERSE_SIGNATURE,
          NO_REVERSE_SPECIAL,
          PIN_EARLY,
          RANDOM_DEBUFF,
          REDUCE_CRITICAL_ALL,
          STUN,
          NO_oBUFFS,
          PIN_NO_LAST_CHANCE,
          DECK_NO_SIGNATURE,
          DECK_NO_SPECIAL,
          DECK_NO_SUPER,
          DECK_INCREASE_COST,
          RANDOM_NO_REVERSE,
          NO_ENERGY_GAIN_MANAGER,
          REDUCE_TAUNT_ENERGY_GAIN_MANAGER,
          REDUCE_CRITICAL_RATE_MANAGER,
          POISON,
          INFECTION,
          ATROPHY,
          NO_DAMAGE_BUFF,
          NO_ENERGY_GAIN,
          NO_CRITICAL_DAMAGE,
          NO_CRITICAL_RATE,
          NO_CHARGE_UNBLOCKABLE,
          NO_TAG,
          NO_HEALTH_REGEN,
          NO_CRITICAL_NEXT_ALL,
          REDUCE_BLOCK_LIGHT,
          REDUCE_BLOCK_HEAVY,
          MOVEMENT_POISON,
          BURST_BLEED,
          REDUCE_DEFENCE_ENERGY,
          REDUCE_DAMAGE_T2T_CHARGE,
          ENERGY_LIMIT,
          BURST_HEALTH_STEAL,
          BURST_ENERGY_STEAL,
          INCREASE_SUBMISSION_DURATION,
          HEALTH_BLEED_ON_CRIT,
          STUN_OPP_CLASS,
          TAUNT_MOVE,
          IDLE_AFTER_MOVE,
          OPP_ABILITY_PROB,
          CHARGE_MOVE,
          REFLECT_ALL_DEBUFFS,
          MASK,
          DISABLE_SIGNATURE,
          DISABLE_SPECIAL,
          DISABLE_SUPER,
          SELF_BURST_BLEED}},
        {NO_ENERGY_BLEED, {ENERGY_BLEED}},
        {NO_HEALTH_BLEED, {HEALTH_BLEED}},
        {NO_oBUFFS,
         {CHARGE_UNBLOCKABLE,
          CRITICAL_DAMAGE,
          CRITICAL_ALL,
          CRITICAL_DAMAGE_SPECIAL,
          CRITICAL_DAMAGE_T2T,
          CRITICAL_DAMAGE_LIGHT,
          CRITICAL_DAMAGE_HEAVY,
          CRITICAL_DAMAGE_CHARGE,
          CRITICAL_DAMAGE_SIGNATURE,
          CRITICAL_RATE,
          DAMAGE,
          DAMAGE_CHARGE,
          DAMAGE_SIGNATURE,
          DAMAGE_SPECIAL,
          DAMAGE_SUPER,
          DAMAGE_T2T,
          SP_CUMULATIVE_BONUS,
          DAMAGE_DOUBLE,
          DAMAGE_DOUBLE_LIGHT,
          DAMAGE_DOUBLE_HEAVY,
          ENERGY_GAIN,
          HEALTH_REGEN,
          HEALTH_REGEN_CRIT_DMG_UP_CRIT_RATE_DOWN,
          RANDOM_BUFF,
          HOT_TAG,
          AUTO_REVERSE_ALL,
          RANDOM_DAMAGE,
          RANDOM_T2T,
          RANDOM_CRITICAL,
          RANDOM_CRITICAL_NEXT,
          RANDOM_CHARGE,
          RANDOM_SPECIAL,
          RANDOM_SIGNATURE,
          NO_DEBUFFS,
          TAP_SWIPE_HITCHAIN,
          DAMAGE_ALL_ON_HEALTH_HIGH,
          DAMAGE_ALL_AFTER_SUBMISSION,
          TAG_IN_HEALTH_GAIN,
          PEACEMAKER,
          TAG_IN_BUFFS_GAIN,
          FLIP,
          SPECIAL_MOVE,
          SIGNATURE_MOVE,
          SUPER_MOVE,
          DISABLE_SUPER}},
        {NO_REDUCE_DAMAGE, {REDUCE_DAMAGE}},
        {NO_STUN, {STUN}},
        {NO_REVERSE_ALL, {AUTO_REVERSE_ALL}},
        {NO_REVERSE_CHARGE, {AUTO_REVERSE_ALL}},
        {NO_REVERSE_SIGNATURE, {AUTO_REVERSE_ALL}},
        {NO_REVERSE_SPECIAL, {AUTO_REVERSE_ALL}},
        {AUTO_REVERSE_ALL, {NO_REVERSE_ALL, NO_REVERSE_CHARGE, NO_REVERSE_SIGNATURE, NO_REVERSE_SPECIAL}},
        {NO_DAMAGE_BUFF,
         {DAMAGE_T2T, DAMAGE_DOUBLE, DAMAGE_DOUBLE_LIGHT, DAMAGE_DOUBLE_HEAVY, DAMAGE, DAMAGE_SPECIAL, DAMAGE_SIGNATURE,
          DAMAGE_SUPER, DAMAGE_CHARGE, SP_CUMULATIVE_BONUS, DAMAGE_ALL_ON_HEALTH_HIGH, DAMAGE_ALL_AFTER_SUBMISSION}},
        {NO_ENERGY_GAIN, {ENERGY_GAIN}},
        {NO_HEALTH_STEAL, {HEALTH_STEAL}},
        {NO_ENERGY_STEAL, {ENERGY_STEAL}},
        {NO_REDUCE_BLOCK, {REDUCE_BLOCK}},
        {NO_CRITICAL_DAMAGE, {CRITICAL_DAMAGE}},
        {NO_CRITICAL_RATE, {CRITICAL_RATE}},
        {NO_CHARGE_UNBLOCKABLE, {CHARGE_UNBLOCKABLE}},
        {NO_TAG, {HOT_TAG, AUTO_TAG}},
        {DECK_NO_INCREASE_COST, {DECK_INCREASE_COST}},
        {NO_HEALTH_REGEN, {HEALTH_REGEN}},
        {NO_CRITICAL_NEXT_ALL,
         {CRITICAL_NEXT_ALL, CRITICAL_NEXT_CHARGE, CRITICAL_NEXT_SIGNATURE, CRITICAL_NEXT_SPECIAL}},
        {NO_PIN_EARLY, {PIN_EARLY}},
    };
    // Each call returns the same table, so callers can loop over it without a copy.
    return rules;
}

// Asks only whether the rule covers the category; whether the fighter has the counter running is
// checked separately by the caller.
bool Resists(const Resistance& rule, eAbilityCategoryType category) { return Contains(rule.resisted, category); }

// Tells the player what happened: a message on the side of the fighter who resisted, and a glow on
// the ability that did it. The counter isn't stopped or used up here, so it can resist again.
void ShowResistance(const Ptr<AbilityBase>& counter, int playerNum)
{
    NoticeEvents::Show(playerNum, "k_GAMEPLAY_NOTIFICATION_ABILITY_RESIST");
    counter->Glow();
}

}

// Here character and playerNum both mean the fighter who is to be protected, while oppAbilityType
// is what the opponent tries to apply. This isn't a plain question: each call draws a random
// number, and a resisted ability shows a notice, so call it exactly once per attempt and not
// merely to look ahead.
bool CharacterAbilities::didAbilityResist_Revamp(CharacterDetails& character, eAbilityCategoryType oppAbilityType,
                                                 int playerNum)
{
    // the fight's sequence of random numbers includes this draw, though nothing depends on it
    Det::Rng().Range(0.0f, 1.0f);
    for (const Resistance& rule : Resistances()) {
        // Checked first because it needs only the table; the character's abilities are searched
        // just for rules that cover the category.
        if (!Resists(rule, oppAbilityType)) continue;
        // The result goes into a list that belongs to the character and is used again for the next
        // rule, so read it before the next search and keep no reference to its entries.
        GetAbilitiesByCategory_Revamp(character, rule.counter, character.m_AbilityResistScratch, true);
        // A covering rule without a counter doesn't settle the matter, since a later one may still
        // apply. For HEALTH_BLEED, a fighter without NO_DEBUFFS is still protected by
        // NO_HEALTH_BLEED two rules further on.
        if (character.m_AbilityResistScratch.empty()) continue;
        // If several abilities of the counter category were found, only the first glows, and there
        // is one message.
        ShowResistance(character.m_AbilityResistScratch.front(), playerNum);
        // Leaves at the first rule that holds, so one attempt never shows two resistances.
        return true;
    }
    // No rule applied, so nothing was shown and the caller may go on to start its ability, as
    // attemptTriggerStunAbility does.
    return false;
}
