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
    int m_eAdvanceAbility = -1; // number that identifies this ability
    std::vector<eAdvanceAbilityTriggerType> requiredMoveSequence;
    std::vector<eCharacterAbility> m_AdvAbilityList;
    std::vector<eCharacterNames> m_AdvOppCharactersList; // the ability may only start against these opponents
    // the signature moves that count, if the sequence of events contains one
    std::vector<eMyButton> m_AdvSigMoveButtonList;
    std::vector<AbilityModifier> m_AdvAbilityModifiers; // modifiers, each for one of the abilities in m_AdvAbilityList
    std::vector<eCharacterAbility> m_randomAbilityList;
    // Limits for the health of both fighters, in percent; 0: no limit.
    int OppHealthLowLevelInPerc = 0;
    int OppHealthHighLevelInPerc = 0;
    int PlayerHealthLowLevelInPerc = 0;
    int PlayerHealthHighLevelInPerc = 0;
    int MaxStackCount = 0; // how often the ability can start in a match, if useStackForEntireMatch is set; 0: no limit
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
    std::vector<float> m_Param1Min; // for each ability in m_AdvAbilityList: its strength at the lowest rank
    std::vector<float> m_Param1Max;
    std::vector<float> m_ParamPassive;
    bool m_AdvanceAbilityPassivePersistence = false; // whether the value of m_PassivePersistence is used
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
    eCharacterColors m_OpponentColors = eCharacterColors::MAX; // class that the opponent must have; MAX: any
    eCardIcon m_CardIcon{};
    std::vector<eShowType> m_AbilityShowList;

    void Describe(Fields& f);
};
