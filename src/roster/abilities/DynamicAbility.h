// The abilities that a story node, or the difficulty of an episode, gives to one side. The story's records store them
// as packed text.
#pragma once

#include "roster/kinds/eAbilityTriggerType.h"
#include "roster/kinds/eCharacterAbility.h"

#include <string>
#include <string_view>
#include <vector>

class Fields;

struct DynamicAbilityGroup
{
    eCharacterAbility m_ability = eCharacterAbility::NONE;
    // event of the fight that starts the ability, in place of the usual one
    eAbilityTriggerType m_abilityTrigger = eAbilityTriggerType::NONE;
    bool m_onOppSuccess = false;
    bool m_isForOpponent = true;

    void Describe(Fields& f);
};

struct DynamicAbility
{
    std::vector<DynamicAbilityGroup> m_abilityGroupList;

    /// Adds the abilities that the text contains.
    void LoadData(std::string_view data);
    std::string PackData() const;
    void Clear() { m_abilityGroupList.clear(); }
    bool GetValid() const { return !m_abilityGroupList.empty(); }

    void Describe(Fields& f);
};
