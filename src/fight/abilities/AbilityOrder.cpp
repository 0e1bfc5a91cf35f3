/*
 * Tells whether the player's abilities begin before the opponent's. The first rule that an ability
 * of either side fits decides; if both sides fit the same rule, the opponent's ability does. Only
 * abilities that begin with the match are considered.
 */
#include "fight/abilities/AbilityOrder.h"

#include "fight/abilities/AbilityBase.h"
#include "fight/abilities/character/CharacterAbilities.h"
#include "roster/CharacterDetails.h"
#include "roster/kinds/eAbilityTriggerType.h"

#include <algorithm>

namespace {

using Category = eAbilityCategoryType;

// The exceptions for manager and dynamic abilities apply only to the second case: with isPassive
// set, they count too.
bool BeginsWithTheMatch(const AbilityBase& ability)
{
    return ability.isPassive ||
           (ability.m_bIsAdvanceAbility && ability.m_eTriggerType == eAbilityTriggerType::PASSIVE &&
            !ability.m_isManagerAbility && !ability.m_isDynamicAbility);
}

struct Rule
{
    bool (*concerns)(const AbilityBase& ability);
    bool isOwnerFirst;
};

/// The rules that decide whose abilities begin first. They are tried in this order, each for the opponent's abilities
/// first, then for the player's. The first ability that fits decides: `isOwnerFirst` says whether its owner's side
/// begins.
constexpr Rule rules[] = {
    {[](const AbilityBase& a) { return a.m_IsResistAbility; }, true},
    {[](const AbilityBase& a) {
         return a.m_eAbilityType == Category::STOP_PASSIVE || a.m_eAbilityType == Category::GAIN_PASSIVE;
     },
     true},
    {[](const AbilityBase& a) { return a.m_eAbilityType == Category::PASSIVE_STEAL; }, true},
    {[](const AbilityBase& a) { return a.m_eAbilityType == Category::REFLECT_ALL_DEBUFFS; }, false},
    {[](const AbilityBase& a) { return a.m_eAbilityType == Category::FLIP; }, false},
};

}

bool BeginsBefore(const CharacterDetails& player, const CharacterDetails& opponent)
{
    const auto has = [](const CharacterDetails& character, auto concerns) {
        return std::ranges::any_of(
            CharacterAbilities::GetAllAbilities(character),
            [&](const Ptr<AbilityBase>& ability) { return BeginsWithTheMatch(*ability) && concerns(*ability); });
    };
    for (const Rule& rule : rules) {
        // If both sides have a resisting ability, this returns false and the opponent begins; if
        // the opponent has a FLIP and no earlier rule fits, it returns true and the player begins.
        if (has(opponent, rule.concerns)) return !rule.isOwnerFirst;
        if (has(player, rule.concerns)) return rule.isOwnerFirst;
    }
    // Without a fitting rule the player begins, unless the opponent has a buff or debuff that
    // begins with the match.
    return !has(opponent, [](const AbilityBase& ability) { return ability.GetIsBuff() || ability.GetIsDeBuff(); });
}
