#include "roster/CharacterDetails.h"

#include "engine/base/Fields.h"
#include "items/kinds/ePreferredMove.h"

int CharacterDetails::GetCharacterStars() const
{
    switch (m_characterRarity) {
    case eRarity::HERO:
    case eRarity::RISING_STAR:
        return -1;
    case eRarity::STAR_5:
    case eRarity::STAR_6:
    case eRarity::STAR_7:
        return static_cast<int>(m_characterRarity); // HERO stands between them and the others
    default:
        return static_cast<int>(m_characterRarity) + 1;
    }
}

void CharacterDetails::Describe(Fields& f)
{
    MEMBERS(f, m_name, m_nameFirst, m_nameLast, m_eNames, m_IsMale, m_characterRarity, m_characterColors, m_heightClass,
            m_charAssetName, m_prefabName, m_currentDeckKey, m_currentRank, m_maxRank, m_Health, m_Damage,
            m_HealthClassBonus, m_DamageClassBonus, m_EnergyGainClassBonus, m_BlockPreventClassBonus,
            m_CritPercentClassBonus, m_CritDamageClassBonus, m_CharRatingClassBonus, m_CurrentHealthFactor,
            m_enhanceDamageCharType, m_enhanceDamageAll, m_enhanceDamageT2T, m_enhanceDamageCharge,
            m_enhanceDamageSpecial, m_enhanceDamageSignature, m_enhanceDamageSuper, m_enhanceDamageSubmission,
            m_enhanceCriticalRate, m_enhanceCriticalDamage, m_enhanceCriticalDamageMiss, m_enhanceBlock,
            m_enhanceEnergy, m_PreferredMove, m_iCountAppliedSmashSkill, m_iCountAppliedStealSkill,
            m_AbilityDuration, m_AbilityParam, m_AbilityProb, m_MyCharAbilities, m_MyCharAdvAbilities);
}
