// One of the places that a character has for abilities: which one stands there, and when it begins. A value.
#pragma once

#include "roster/abilities/eAbilityPowerTriggerType.h"
#include "roster/kinds/eAbilityTriggerType.h"
#include "roster/kinds/eCharacterAbility.h"

class Fields;

struct SharedAbility
{
    eCharacterAbility abilityName = eCharacterAbility::NONE; // NONE: an empty place
    eAbilityTriggerType abilityTrigger = eAbilityTriggerType::NONE;
    bool onOppSuccess = false; // begins when the opponent has done it
    // For a power ability: what it grows with.
    eAbilityPowerTriggerType abilityPowerTrigger = eAbilityPowerTriggerType::NONE;
    eAbilityTriggerType abilityPowerSpecificTrigger = eAbilityTriggerType::NONE;
    // The stacks of another ability that it waits for, or uses up.
    eCharacterAbility m_StackType = eCharacterAbility::NONE;
    int m_StackCount = 0;
    bool m_ConsumeStacks = false;
    int m_TriggerAbilCount = 1; // tries at each event

    void Describe(Fields& f);
};
