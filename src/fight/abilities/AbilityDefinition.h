// What the catalogue says of one kind of ability. A value; ranges go from a character's lowest rank to his highest.
#pragma once

#include "roster/abilities/eAbilityCategoryType.h"
#include "roster/kinds/eAbilityTriggerType.h"
#include "roster/kinds/eCharacterAbility.h"

class Fields;

struct AbilityDefinition
{
    eCharacterAbility m_eAbility = eCharacterAbility::NONE;
    eAbilityCategoryType m_eAbilityType = eAbilityCategoryType::NONE; // what it does
    float m_duration = 0.0f;                                          // seconds; less than 0: no end
    float m_durationMax = 0.0f;
    float m_AbilityParam1 = 0.0f; // how much; the category says of what
    float m_AbilityParam1Max = 0.0f;
    float m_AbilityParamPassive = 0.0f;      // in its place where the ability is passive
    bool m_AbilityPassivePersistent = false; // then it lasts for the whole fight
    bool m_IsResistAbility = false;
    float m_probability = 0.0f; // percent
    float m_probabilityMax = 0.0f;
    eAbilityTriggerType m_eTriggerType = eAbilityTriggerType::NONE; // when it may begin
    bool m_triggerOnOppSuccess = false;                             // when the opponent has done it

    /// A kind and a category that exist, and no value that isn't a number.
    bool IsValid() const;
    void Describe(Fields& f);
};
