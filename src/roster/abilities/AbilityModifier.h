// Makes an ability's effect depend on what happens in the fight. Each ability has its own copy, including what it
// remembers, so that it is saved and rewound with the ability. AbilityModifierRules evaluates it.
#pragma once

#include "fight/kinds/eMoveType.h"
#include "roster/abilities/eAbilityModifierTypes.h"
#include "roster/kinds/eAbilityTriggerType.h"
#include "roster/kinds/eCharacterAbility.h"

#include <cstdint>
#include <optional>
#include <vector>

class Fields;

/// One of several abilities. One of them is drawn at random and replaces the ability to which the modifier belongs.
struct AbilityMapping
{
    eAbilityTriggerType trigger = eAbilityTriggerType::NONE;
    eCharacterAbility ability = eCharacterAbility::NONE;
    float abilityParam1 = 0.0f;
    float duration = 0.0f;
    float probability = 0.0f;
    bool triggerOnOppSuccess = false;
    eCharacterAbility chosenAbility = eCharacterAbility::NONE;

    void Describe(Fields& f);
};

struct FlipAbilityMapping
{
    eCharacterAbility abilityToFlip = eCharacterAbility::NONE;
    eCharacterAbility flippedAbility = eCharacterAbility::NONE;

    void Describe(Fields& f);
};

struct ComboMoveMapping
{
    eMoveType moveType{};
    bool moveExecuted = false;

    void Describe(Fields& f);
};

struct AbilityModifier
{
    eCharacterAbility AbilityType = eCharacterAbility::NONE; // the ability to which this modifier belongs
    eAbilityModifierTypes modifierType = eAbilityModifierTypes::NONE;
    // The modifier's values. `modifierAttributes` tells the meaning of the value with the same index.
    std::vector<float> modifierValueList;
    std::vector<eModifierAttribute> modifierAttributes;
    bool CheckAtStartOfAbility = false; // whether the modifier's condition must be met for the ability to start
    bool HitCountAny = false;           // whether hits of all kinds of moves are counted
    bool IsCritical = false;            // whether a condition that counts hits only counts critical ones
    eOperatorType operatorType = eOperatorType::NONE;
    std::vector<AbilityMapping> abilityMappings;
    std::vector<FlipAbilityMapping> flipAbilityMappings;
    std::vector<ComboMoveMapping> comboMoveMappings;

    // What the modifier remembers during a fight. `isMaskedAbilityChosen`: whether it has already drawn one of the
    // abilities that hide behind its own.
    bool isMaskedAbilityChosen = false;
    std::vector<uint8_t> comboMoveStatus; // for each move of the required combo: whether it was done

    bool Has(eModifierAttribute attribute) const { return ValueOf(attribute).has_value(); }
    /// Returns the modifier's first value with that meaning; absent if there is none.
    std::optional<float> ValueOf(eModifierAttribute attribute) const;
    /// Whether `modifierAttributes` has a meaning for each value in `modifierValueList`, and the modifier's values from
    /// enumerations are known.
    bool IsValid() const;
    void ResetComboMoves() { comboMoveStatus.assign(comboMoveMappings.size(), 0); }

    void Describe(Fields& f);
};
