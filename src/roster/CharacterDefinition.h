// What the roster's master file says about a wrestler with a certain number of stars. Fights don't change it.
#pragma once

#include "items/StoreItem.h"
#include "items/kinds/eCharacterColors.h"
#include "items/kinds/eCharacterNames.h"
#include "items/kinds/ePreferredMove.h"
#include "items/kinds/eRarity.h"
#include "roster/abilities/AdvanceAbilityData.h"
#include "roster/abilities/SharedAbility.h"
#include "roster/abilities/SignatureMoveAbility.h"
#include "roster/kinds/eAiBalanceInfo.h"
#include "roster/kinds/eCharacterHeightClass.h"
#include "roster/kinds/eCharacterTag.h"
#include "roster/kinds/eRankConfigName.h"
#include "roster/kinds/eShowType.h"
#include "roster/synergies/SynergyConfig.h"

#include <string>
#include <vector>

class CharacterDefinition : public StoreItem
{
public:
    CharacterDefinition() : StoreItem(eItemCategory::CHARACTERS) {}

    std::string m_name;
    std::string m_nameFirst; // key of the first name's text; may be empty
    std::string m_nameLast;
    bool m_nameLong = false; // whether only the last name is shown, because it is the complete name
    std::string m_nickName;  // key of the name that the story's texts use; empty: the usual one
    eCharacterNames m_eNames{};
    eCharacterNames m_IsActualChar{}; // the wrestler of whom this is a variant
    eRarity m_characterRarity = eRarity::STAR_1;
    eCharacterColors m_characterColors = eCharacterColors::TRANSPERENT;
    bool m_disableCharacter = false;
    // whether the wrestler is still listed although nobody can use this wrestler any more
    bool m_disButVisibleChar = false;
    bool m_IsMale = true;
    eCharacterHeightClass m_heightClass = eCharacterHeightClass::HEIGHT_LEVEL_1;
    eAiBalanceInfo m_aiType = eAiBalanceInfo::B1_Normal;
    eRankConfigName m_eRankConfigName = eRankConfigName::None;
    ePreferredMove m_PreferredMove{}; // the kind of move that does more damage, the higher the wrestler's rank

    std::string m_currentDeckKey;
    std::string m_icon;          // name of the wrestler's portrait
    std::string m_charAssetName; // name of the record that describes the wrestler's body and moves
    std::string m_prefabName;    // name of the wrestler's 3D model

    // Health, damage and other numbers of the wrestler, at the lowest and at the highest rank and level
    float m_MinHealth = 75.0f;
    float m_MaxHealth = 375.0f;
    float m_MinDamage = 50.0f;
    float m_MaxDamage = 250.0f;
    float m_MinCritPercent = 0.1f;
    float m_MaxCritPercent = 0.1f;
    float m_MinCritDamage = 0.0f;
    float m_MaxCritDamage = 0.0f;
    float m_MinEnergyGain = 0.0f;
    float m_MaxEnergyGain = 0.0f;
    float m_MinBlockPrevent = 0.8f;
    float m_MaxBlockPrevent = 1.0f;
    float m_MinHealthRegen = 0.0f;
    float m_MaxHealthRegen = 0.0f;
    float m_MinCharRating = 15.0f;
    float m_MaxCharRating = 3100.0f;

    // Abilities: how probable, long and strong they are, and which ones the wrestler has
    float m_AbilityProb = 0.5f;
    float m_AbilityDuration = 0.5f;
    float m_AbilityParam = 0.5f;
    float m_PowerAbilityParam = 0.5f;
    float m_PowerAbilityDuration = -1.0f;
    int m_PowerAbilityPowerCountMax = 10;
    SharedAbility m_SignatureAbility;
    eCharacterAbility m_PassiveAbility = eCharacterAbility::NONE;
    SharedAbility m_SharedAbility1;
    SharedAbility m_SharedAbility2;
    SharedAbility m_SharedAbility3;
    SharedAbility m_SharedAbility4;
    SharedAbility m_SharedAbility5;
    SignatureMoveAbility m_SigMoveAbility1;
    SignatureMoveAbility m_SigMoveAbility2;
    SignatureMoveAbility m_SigMoveAbility3;
    std::vector<AdvanceAbilityData> m_AdvanceAbilityData;

    // What connects the wrestler with others: synergies, common tags, and shows
    std::vector<SynergyConfig> m_SynergyList;
    std::vector<eCharacterTag> m_characterTagList;
    std::vector<eShowType> m_ShowList;
    bool m_IsAuthority = false;

    bool m_ShowTicker = false; // whether other players are told when a player gets this wrestler out of a loot case
    bool hide6StarFrameAnim = false;
    bool hide7StarFrameAnim = false;

    /// Returns the wrestler's name and stars as a key, for example "TitanSTAR_3".
    std::string GetCharacterKey() const { return EnumText(m_eNames) + EnumText(m_characterRarity); }

    void Describe(Fields& f);
};
