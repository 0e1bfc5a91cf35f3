// Makes one ability's effect depend on what happens in the fight. A value: each ability has its own, with what it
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

/// An ability that another may hide behind.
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
    eCharacterAbility AbilityType = eCharacterAbility::NONE; // that it belongs to
    eAbilityModifierTypes modifierType = eAbilityModifierTypes::NONE;
    // Each value has its meaning in the same place of the second list.
    std::vector<float> modifierValueList;
    std::vector<eModifierAttribute> modifierAttributes;
    bool CheckAtStartOfAbility = false; // the ability doesn't begin where this doesn't hold
    bool HitCountAny = false;           // counts every kind of move
    bool IsCritical = false;            // counts critical hits only
    eOperatorType operatorType = eOperatorType::NONE;
    std::vector<AbilityMapping> abilityMappings;
    std::vector<FlipAbilityMapping> flipAbilityMappings;
    std::vector<ComboMoveMapping> comboMoveMappings;

    // What it remembers
    bool isMaskedAbilityChosen = false;
    std::vector<uint8_t> comboMoveStatus; // whether each step of the combo is done

    bool Has(eModifierAttribute attribute) const { return ValueOf(attribute).has_value(); }
    /// The first one of that meaning.
    std::optional<float> ValueOf(eModifierAttribute attribute) const;
    /// As many values as meanings, and no number that an enumeration doesn't know.
    bool IsValid() const;
    void ResetComboMoves() { comboMoveStatus.assign(comboMoveMappings.size(), 0); }

    void Describe(Fields& f);
};
