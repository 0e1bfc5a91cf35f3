// The abilities that a team's manager gives to its fighters. Values come in pairs, for the manager's lowest and highest
// rank.
#pragma once

#include "roster/kinds/eAbilityTriggerType.h"
#include "roster/kinds/eCharacterAbility.h"

#include <vector>

class Fields;

struct TeamManagerAbility
{
    eCharacterAbility m_ability = eCharacterAbility::NONE;
    eAbilityTriggerType m_abilityTrigger = eAbilityTriggerType::NONE;
    bool m_onOppSuccess = false;
    bool m_isPassive = false;
    float m_probabilityMin = 0.0f;
    float m_probabilityMax = 0.0f;
    float m_durationMin = 0.0f;
    float m_durationMax = 0.0f;
    float m_paramterMin = 0.0f;
    float m_paramterMax = 0.0f;

    void Describe(Fields& f);
};

struct TeamManagerAbilities
{
    std::vector<TeamManagerAbility> m_TeamManagerAbilityList;

    void Clear() { m_TeamManagerAbilityList.clear(); }
    bool GetValid() const { return !m_TeamManagerAbilityList.empty(); }

    void Describe(Fields& f);
};
