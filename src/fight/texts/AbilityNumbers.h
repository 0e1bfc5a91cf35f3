// How strong an ability is, and how long it lasts, for the character that has it: what texts about it show.
#pragma once

#include "roster/kinds/eCharacterAbility.h"
#include "roster/stats/EnhancementData.h"

#include <array>
#include <span>
#include <string_view>

class AbilityBase;
class CharacterDetails;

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

    /// Of factors by their names, "Param*Damage". Param and Time are those of the ability with all that its character's
    /// team and the fight add; OwnParam and OwnTime only have what the players' talents make of them.
    float Product(std::string_view factors) const;
    /// What the kind of its trigger adds to its chance and strength.
    float ForTrigger() const;
    /// By what the fight raises its chance.
    float EnhancedChance() const;

private:
    enum class Value
    {
        PARAM,
        DURATION,
        CHANCE
    };
    float Enhanced(Value value) const;
    // A running one has what talents add already.
    float OwnParam() const;
    float OwnTime() const;
    float Factor(std::string_view name) const;

    const AbilityView& m_view;
};
