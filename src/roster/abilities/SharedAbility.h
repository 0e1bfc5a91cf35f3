// One of a wrestler's slots for abilities: which ability it contains, and when this ability starts.
#pragma once

#include "roster/abilities/eAbilityPowerTriggerType.h"
#include "roster/kinds/eAbilityTriggerType.h"
#include "roster/kinds/eCharacterAbility.h"

class Fields;

struct SharedAbility
{
    eCharacterAbility abilityName = eCharacterAbility::NONE; // the ability in the slot; NONE: the slot is empty
    eAbilityTriggerType abilityTrigger = eAbilityTriggerType::NONE;
    // whether the ability starts when the opponent, not the fighter, has done what the trigger names
    bool onOppSuccess = false;
    // For power abilities: what makes them stronger.
    eAbilityPowerTriggerType abilityPowerTrigger = eAbilityPowerTriggerType::NONE;
    eAbilityTriggerType abilityPowerSpecificTrigger = eAbilityTriggerType::NONE;
    // The ability only starts if there are enough stacks of another one: which ability this is, how many stacks, and
    // whether they are used up.
    eCharacterAbility m_StackType = eCharacterAbility::NONE;
    int m_StackCount = 0;
    bool m_ConsumeStacks = false;
    int m_TriggerAbilCount = 1; // how often each event tries to start the ability

    void Describe(Fields& f);
};
