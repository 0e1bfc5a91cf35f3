// What the catalogue says of one kind of ability. Ranges go from a character's lowest rank to the highest.
#pragma once

#include "roster/abilities/eAbilityCategoryType.h"
#include "roster/kinds/eAbilityTriggerType.h"
#include "roster/kinds/eCharacterAbility.h"

class Fields;

struct AbilityDefinition
{
    eCharacterAbility m_eAbility = eCharacterAbility::NONE;
    eAbilityCategoryType m_eAbilityType = eAbilityCategoryType::NONE; // the category of the ability's effect
    // seconds that the ability lasts; less than 0: it has no end
    float m_duration = 0.0f;
    float m_durationMax = 0.0f;
    float m_AbilityParam1 = 0.0f; // the strength; its meaning depends on the category
    float m_AbilityParam1Max = 0.0f;
    float m_AbilityParamPassive = 0.0f;      // the strength of passive abilities
    bool m_AbilityPassivePersistent = false; // a passive ability lasts for the whole fight
    bool m_IsResistAbility = false;
    float m_probability = 0.0f; // how likely the ability is to begin at its event, in percent
    float m_probabilityMax = 0.0f;
    eAbilityTriggerType m_eTriggerType = eAbilityTriggerType::NONE; // the event at which the ability may begin
    // The ability begins when the event, such as a signature, succeeds for the opponent; false: for the ability's own
    // fighter.
    bool m_triggerOnOppSuccess = false;

    /// Whether kind and category exist and all values are numbers.
    bool IsValid() const;
    void Describe(Fields& f);
};
