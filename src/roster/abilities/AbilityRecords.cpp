// The parts of the records of wrestlers, teams and stories that describe abilities.
#include "core/helpers/Utility.h"
#include "engine/base/Fields.h"
#include "engine/data/Text.h"
#include "roster/abilities/AdvanceAbilityData.h"
#include "roster/abilities/DynamicAbility.h"
#include "roster/abilities/SharedAbility.h"
#include "roster/abilities/SignatureMoveAbility.h"
#include "roster/abilities/TeamManagerAbility.h"

#include <algorithm>

namespace {

constexpr std::string_view betweenGroups = "1^", betweenFields = "2^";

}

void SharedAbility::Describe(Fields& f)
{
    MEMBERS(f, abilityName, abilityTrigger, onOppSuccess, abilityPowerTrigger, abilityPowerSpecificTrigger, m_StackType,
            m_StackCount, m_ConsumeStacks, m_TriggerAbilCount);
}

void SignatureMoveAbility::Describe(Fields& f)
{
    MEMBERS(f, abilityName, abilityMove, triggerAtStart, m_SigAbilityParam, m_SigAbilityParamMax,
            m_SigAbilityProbability, m_SigAbilityProbabilityMax, b_overrideDuration, m_SigAbilityDuration,
            m_SigAbilityDurationMax);
}

void DynamicAbilityGroup::Describe(Fields& f)
{
    MEMBERS(f, m_ability, m_abilityTrigger, m_onOppSuccess, m_isForOpponent);
}

void DynamicAbility::LoadData(std::string_view data)
{
    if (data.empty()) return;
    for (const std::string& group : Text::Split(data, betweenGroups)) {
        const std::vector<std::string> fields = Text::Split(group, betweenFields);
        if (fields.size() < 4) continue;
        m_abilityGroupList.push_back({.m_ability = Utility::ParseEnum(eCharacterAbility::NONE, fields[0]),
                                      .m_abilityTrigger = Utility::ParseEnum(eAbilityTriggerType::NONE, fields[1]),
                                      .m_onOppSuccess = fields[2] == "1",
                                      .m_isForOpponent = fields[3] == "1"});
    }
}

std::string DynamicAbility::PackData() const
{
    std::string text;
    for (const DynamicAbilityGroup& group : m_abilityGroupList) {
        if (!text.empty()) text += betweenGroups;
        for (int field : {static_cast<int>(group.m_ability), static_cast<int>(group.m_abilityTrigger),
                          static_cast<int>(group.m_onOppSuccess)}) {
            text += std::to_string(field);
            text += betweenFields;
        }
        text += group.m_isForOpponent ? "1" : "0";
    }
    return text;
}

void DynamicAbility::Describe(Fields& f) { MEMBERS(f, m_abilityGroupList); }

void TeamManagerAbility::Describe(Fields& f)
{
    MEMBERS(f, m_ability, m_abilityTrigger, m_onOppSuccess, m_isPassive, m_probabilityMin, m_probabilityMax,
            m_durationMin, m_durationMax, m_paramterMin, m_paramterMax);
}

void TeamManagerAbilities::Describe(Fields& f) { MEMBERS(f, m_TeamManagerAbilityList); }

void AdvanceAbilityData::Describe(Fields& f)
{
    MEMBERS(f, m_eAdvanceAbility, requiredMoveSequence, m_AdvAbilityList, m_AdvOppCharactersList,
            m_AdvSigMoveButtonList, m_AdvAbilityModifiers, m_randomAbilityList, OppHealthLowLevelInPerc,
            OppHealthHighLevelInPerc, PlayerHealthLowLevelInPerc, PlayerHealthHighLevelInPerc, MaxStackCount,
            useStackForEntireMatch, m_probability, m_probabilityMax, m_OverrideIcon, m_OverrideIconName,
            m_OverrideAbilityName, m_OverrideIconColor, m_OverrideInnerIconColor, m_OverrideFrameColor,
            m_DurationSecsMin, m_DurationSecsMax, m_Param1Min, m_Param1Max, m_ParamPassive,
            m_AdvanceAbilityPassivePersistence, m_PassivePersistence, m_Unstoppable, m_DisplaySection,
            m_baseAbilityTrigger, onOppSuccess, m_StackType, m_StackCount, m_ConsumeStacks, m_UseOpponentList,
            m_UseSigMoveList, m_AdvAbilityTriggerCount, m_OpponentColors, m_CardIcon, m_AbilityShowList);
}
