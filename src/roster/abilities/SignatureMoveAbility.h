// An ability that comes with one of a wrestler's signature moves. Values come in pairs, for the lowest and the highest
// rank; if either is 0, the ability's own value counts.
#pragma once

#include "fight/kinds/eMyButton.h"
#include "roster/kinds/eCharacterAbility.h"

class Fields;

struct SignatureMoveAbility
{
    // the ability that comes with the move; NONE: there is none
    eCharacterAbility abilityName = eCharacterAbility::NONE;
    eMyButton abilityMove{};
    bool triggerAtStart = false; // whether the ability starts when the move begins, not when the move has hit
    float m_SigAbilityParam = 0.0f;
    float m_SigAbilityParamMax = 0.0f;
    float m_SigAbilityProbability = 0.0f; // probability that the ability starts, in percent
    float m_SigAbilityProbabilityMax = 0.0f;
    bool b_overrideDuration = false;
    float m_SigAbilityDuration = -1.0f;
    float m_SigAbilityDurationMax = -1.0f;

    void Describe(Fields& f);
};
