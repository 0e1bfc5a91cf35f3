/*
 * Passes the wrestler's members, after those of StoreItem, to a Fields visitor in four groups:
 * identity, numbers, abilities, and connections with display options. A member that is added to
 * the class must also be listed here, or the visitor doesn't learn of it.
 */
#include "roster/CharacterDefinition.h"

#include "engine/base/Fields.h"

void CharacterDefinition::Describe(Fields& f)
{
    StoreItem::Describe(f);
    MEMBERS(f, m_name, m_nameFirst, m_nameLast, m_nameLong, m_nickName, m_eNames, m_IsActualChar, m_characterRarity,
            m_characterColors, m_disableCharacter, m_disButVisibleChar, m_IsMale, m_heightClass, m_aiType,
            m_eRankConfigName, m_PreferredMove, m_currentDeckKey, m_icon, m_charAssetName, m_prefabName);
    // These numbers come in pairs: the value at the lowest rank and level, then the one at the
    // highest.
    MEMBERS(f, m_MinHealth, m_MaxHealth, m_MinDamage, m_MaxDamage, m_MinCritPercent, m_MaxCritPercent, m_MinCritDamage,
            m_MaxCritDamage, m_MinEnergyGain, m_MaxEnergyGain, m_MinBlockPrevent, m_MaxBlockPrevent, m_MinHealthRegen,
            m_MaxHealthRegen, m_MinCharRating, m_MaxCharRating);
    MEMBERS(f, m_AbilityProb, m_AbilityDuration, m_AbilityParam, m_PowerAbilityParam, m_PowerAbilityDuration,
            m_PowerAbilityPowerCountMax, m_SignatureAbility, m_PassiveAbility, m_SharedAbility1, m_SharedAbility2,
            m_SharedAbility3, m_SharedAbility4, m_SharedAbility5, m_SigMoveAbility1, m_SigMoveAbility2,
            m_SigMoveAbility3, m_AdvanceAbilityData);
    MEMBERS(f, m_SynergyList, m_characterTagList, m_ShowList, m_IsAuthority, m_ShowTicker, hide6StarFrameAnim,
            hide7StarFrameAnim);
}
