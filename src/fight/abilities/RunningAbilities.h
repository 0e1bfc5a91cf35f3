// The abilities of a character that have an effect at the moment: active, and not resting. The rules of a fight ask for
// them by category many times a step, so nothing is allocated.
#pragma once

#include "fight/abilities/AbilityBase.h"
#include "fight/abilities/character/CharacterAbilities.h"
#include "roster/CharacterDetails.h"

template <class Use>
void ForEachRunning(const CharacterDetails& character, eAbilityCategoryType category, Use use, bool withResting = false)
{
    for (const auto* list : {&character.m_MyCharAbilities, &character.m_MyCharAdvAbilities})
        // a loop by index, since abilities may be added to the list during the loop
        for (size_t i = 0; i < list->size(); ++i) {
            AbilityBase& ability = *(*list)[i];
            if (ability.m_eAbilityType == category && ability.IsActive() && (withResting || !ability.IsPaused()))
                use(ability);
        }
}

/// The first running ability of the category; null if there is none.
inline AbilityBase* FindRunning(const CharacterDetails& character, eAbilityCategoryType category)
{
    AbilityBase* found = nullptr;
    ForEachRunning(character, category, [&](AbilityBase& ability) { found = found ? found : &ability; });
    return found;
}

inline bool HasRunning(const CharacterDetails& character, eAbilityCategoryType category)
{
    return FindRunning(character, category) != nullptr;
}

/// Counts how often abilities of the category run at the moment. One ability can run several times at once, as a stack.
/// `withResting`: paused abilities count, too.
inline int CountStacks(const CharacterDetails& character, eAbilityCategoryType category, bool withResting = false)
{
    int stacks = 0;
    const auto add = [&](const AbilityBase& ability) { stacks += ability.ActiveCount(); };
    ForEachRunning(character, category, add, withResting);
    return stacks;
}

/// Counts how often abilities of this kind run at the moment, paused ones included. One ability can run several times
/// at once, as a stack.
inline int CountStacks(const CharacterDetails& character, eCharacterAbility kind)
{
    int stacks = 0;
    for (const Ptr<AbilityBase>& ability : CharacterAbilities::GetActiveAbilitiesByKey_Revamp(character, kind))
        stacks += ability->ActiveCount();
    return stacks;
}
