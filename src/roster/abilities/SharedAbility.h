// One of a wrestler's slots for abilities: which ability it contains, and when this ability starts.
#pragma once

#include "roster/abilities/eAbilityPowerTriggerType.h"
#include "roster/kinds/eAbilityTriggerType.h"
#include "roster/kinds/eCharacterAbility.h"

class Fields;

struct SharedAbility
{
    eCharacterAbility abilityName = eCharacterAbility::NONE; // the ability; NONE: the wrestler has none in this place
    eAbilityTriggerType abilityTrigger = eAbilityTriggerType::NONE;
    // whether the ability starts when the opponent, not the fighter, has done what the trigger names
    bool onOppSuccess = false;
    // For power abilities: what in the fight makes them stronger, such as the fighter's health or energy.
    eAbilityPowerTriggerType abilityPowerTrigger = eAbilityPowerTriggerType::NONE;
    eAbilityTriggerType abilityPowerSpecificTrigger = eAbilityTriggerType::NONE;
    // Some abilities pile up stacks during a fight. This ability only starts if another one has enough of them: which
    // ability that is, how many stacks are needed, and whether they are used up.
    eCharacterAbility m_StackType = eCharacterAbility::NONE;
    int m_StackCount = 0;
    bool m_ConsumeStacks = false;
    int m_TriggerAbilCount = 1; // number of times that the ability tries to start at each event that may start it

    void Describe(Fields& f);
};
