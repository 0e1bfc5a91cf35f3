// How strong an ability is, how long it lasts and how likely it begins, for the character that has it: what texts about
// it show.
#pragma once

#include "fight/abilities/AbilityBase.h"
#include "roster/stats/EnhancementData.h"

/// An ability as somebody looks at it.
struct AbilityView
{
    const AbilityBase& ability;
    const CharacterDetails& character;
    bool isPlayer = true;   // on whose side it stands
    bool useSynergy = true; // false: its own values, without what the team and the fight add
    bool showValue = true;  // false: vague words in the place of numbers
    eCharacterAbility typeRandom = eCharacterAbility::NONE; // what it has been drawn for
    std::span<const EnhancementData> enhancements = {};     // of the fight
    bool useTalents = true;                                 // which do nothing for those that are always in force
};

class AbilityNumbers
{
public:
    explicit AbilityNumbers(const AbilityView& view);

    float Strength() const;
    float Seconds() const;
    /// In percent, up to 100.
    float Chance() const;

private:
    const AbilityView& m_view;
    AbilityBase m_inFight; // what the fight will make of it
};
