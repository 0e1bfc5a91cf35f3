// An ability that comes with one of a wrestler's signature moves. Values come in pairs, for the lowest and the highest
// rank; if either is 0, the ability's own value counts.
#pragma once

#include "fight/kinds/eMyButton.h"
#include "roster/kinds/eCharacterAbility.h"

class Fields;

struct SignatureMoveAbility
{
    eCharacterAbility abilityName = eCharacterAbility::NONE; // NONE: there is no ability
    eMyButton abilityMove{};
    bool triggerAtStart = false; // starts with the move, not when the move has hit
    float m_SigAbilityParam = 0.0f;
    float m_SigAbilityParamMax = 0.0f;
    float m_SigAbilityProbability = 0.0f; // percent
    float m_SigAbilityProbabilityMax = 0.0f;
    bool b_overrideDuration = false;
    float m_SigAbilityDuration = -1.0f;
    float m_SigAbilityDurationMax = -1.0f;

    void Describe(Fields& f);
};
