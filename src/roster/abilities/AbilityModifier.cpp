#include "roster/abilities/AbilityModifier.h"

#include "engine/base/Fields.h"

#include <algorithm>
#include <cmath>

// `chosenAbility` and `moveExecuted` are in the tables, but have no effect: during a fight, AbilityModifier itself
// stores what has happened.

void AbilityMapping::Describe(Fields& f)
{
    MEMBERS(f, trigger, ability, abilityParam1, duration, probability, triggerOnOppSuccess, chosenAbility);
}

void FlipAbilityMapping::Describe(Fields& f) { MEMBERS(f, abilityToFlip, flippedAbility); }

void ComboMoveMapping::Describe(Fields& f) { MEMBERS(f, moveType, moveExecuted); }

std::optional<float> AbilityModifier::ValueOf(eModifierAttribute attribute) const
{
    const size_t count = std::min(modifierAttributes.size(), modifierValueList.size());
    for (size_t i = 0; i < count; ++i)
        if (modifierAttributes[i] == attribute) return modifierValueList[i];
    return std::nullopt;
}

bool AbilityModifier::IsValid() const
{
    const auto isKnown = [](eModifierAttribute a) { return a >= eModifierAttribute{} && a < eModifierAttribute::MAX; };
    return modifierType >= eAbilityModifierTypes::NONE && modifierType < eAbilityModifierTypes::MAX &&
           modifierAttributes.size() == modifierValueList.size() && std::ranges::all_of(modifierAttributes, isKnown) &&
           std::ranges::all_of(modifierValueList, [](float value) { return std::isfinite(value); });
}

void AbilityModifier::Describe(Fields& f)
{
    MEMBERS(f, AbilityType, modifierType, modifierValueList, modifierAttributes, CheckAtStartOfAbility, HitCountAny,
            IsCritical, operatorType, abilityMappings, flipAbilityMappings, comboMoveMappings, isMaskedAbilityChosen,
            comboMoveStatus);
}
