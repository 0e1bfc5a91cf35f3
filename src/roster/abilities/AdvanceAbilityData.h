// The design of abilities that start after a sequence of events: when they start, and what they do. It is part of a
// wrestler's record, so fights don't change it.
#pragma once

#include "engine/base/Color.h"
#include "fight/kinds/eCardIcon.h"
#include "fight/kinds/eMyButton.h"
#include "items/kinds/eCharacterColors.h"
#include "items/kinds/eCharacterNames.h"
#include "roster/abilities/AbilityModifier.h"
#include "roster/abilities/eAbilitySection.h"
#include "roster/abilities/eAdvanceAbilityTriggerType.h"
#include "roster/kinds/eShowType.h"

#include <string>
#include <vector>

class Fields;

struct AdvanceAbilityData
{
    int m_eAdvanceAbility = -1; // the design's number
    std::vector<eAdvanceAbilityTriggerType> requiredMoveSequence;
    std::vector<eCharacterAbility> m_AdvAbilityList;
    std::vector<eCharacterNames> m_AdvOppCharactersList; // the ability may only start against these opponents
    std::vector<eMyButton> m_AdvSigMoveButtonList;       // if the design asks for a signature move, only these count
    std::vector<AbilityModifier> m_AdvAbilityModifiers;  // each modifies the abilities of its kind
    std::vector<eCharacterAbility> m_randomAbilityList;
    // Limits for the health of both fighters, in percent; 0: no limit.
    int OppHealthLowLevelInPerc = 0;
    int OppHealthHighLevelInPerc = 0;
    int PlayerHealthLowLevelInPerc = 0;
    int PlayerHealthHighLevelInPerc = 0;
    int MaxStackCount = 0; // 0: no limit
    bool useStackForEntireMatch = false;
    // From here on, where values come in pairs, the first is for the wrestler's lowest rank and the second for the
    // highest.
    float m_probability = 0.0f;
    float m_probabilityMax = 0.0f;
    bool m_OverrideIcon = false;
    std::string m_OverrideIconName;
    std::string m_OverrideAbilityName;
    Color m_OverrideIconColor;
    Color m_OverrideInnerIconColor;
    Color m_OverrideFrameColor;
    float m_DurationSecsMin = 0.0f;
    float m_DurationSecsMax = 0.0f;
    std::vector<float> m_Param1Min; // one for each ability of this design
    std::vector<float> m_Param1Max;
    std::vector<float> m_ParamPassive;
    bool m_AdvanceAbilityPassivePersistence = false; // m_PassivePersistence only counts if this is set
    bool m_PassivePersistence = false;
    bool m_Unstoppable = false;
    eAbilitySection m_DisplaySection = eAbilitySection::ADVANCE_ABILITY;
    eAbilityTriggerType m_baseAbilityTrigger = eAbilityTriggerType::NONE;
    bool onOppSuccess = false;
    eCharacterAbility m_StackType = eCharacterAbility::NONE;
    int m_StackCount = 0;
    bool m_ConsumeStacks = false;
    bool m_UseOpponentList = false;
    bool m_UseSigMoveList = false;
    int m_AdvAbilityTriggerCount = 1;
    eCharacterColors m_OpponentColors = eCharacterColors::MAX; // MAX: any class
    eCardIcon m_CardIcon{};
    std::vector<eShowType> m_AbilityShowList;

    void Describe(Fields& f);
};
