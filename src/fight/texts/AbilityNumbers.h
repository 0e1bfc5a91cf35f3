// The strength, duration and probability of an ability for the character that has it, as texts show them.
#pragma once

#include "fight/abilities/AbilityBase.h"
#include "roster/stats/EnhancementData.h"

/// An ability, and the context in which its texts are shown.
struct AbilityView
{
    const AbilityBase& ability;
    const CharacterDetails& character;
    bool isPlayer = true;   // whether the ability is on the player's side
    bool useSynergy = true; // false: only its own values, without bonuses by the team and the fight
    bool showValue = true;  // false: vague words instead of numbers
    eCharacterAbility typeRandom = eCharacterAbility::NONE; // the kind that a random ability has drawn
    // the node's rules that make the fighters of one side stronger or weaker
    std::span<const EnhancementData> enhancements = {};
    bool useTalents = true; // includes talents, which don't affect passive abilities
};

class AbilityNumbers
{
public:
    explicit AbilityNumbers(const AbilityView& view);
    /// Returns a percentage as players read it: whole, unless it is so small that the decimal matters.
    static float Readable(float percent);

    float Strength() const;
    float Seconds() const;
    /// Returns the probability in percent as players read it, up to 100.
    float Chance() const;

private:
    const AbilityView& m_view;
    AbilityBase m_inFight; // a copy with the values that the fight will use
};
