// An ability that comes with one of a wrestler's signature moves. Ranges go from the lowest rank to the highest; if
// either end is 0, the ability keeps its own value.
#pragma once

#include "fight/kinds/eMyButton.h"
#include "roster/kinds/eCharacterAbility.h"

class Fields;

struct SignatureMoveAbility
{
    eCharacterAbility abilityName = eCharacterAbility::NONE; // NONE: an empty place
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
