// Changes to a character's numbers: as percentages (10 is a tenth more), and as the amounts that result for one
// character. There is one StatBoost each for synergies, for overdrive and for the class bonus.
#pragma once

class Fields;

struct StatBoost
{
    float m_fHealthPercent = 0.0f;
    float m_fDamagePercent = 0.0f;
    float m_fCriticalProbPercent = 0.0f;
    float m_fCriticalDamagePercent = 0.0f;
    float m_fEnergyGainPercent = 0.0f;
    float m_fBlockPreventPercent = 0.0f;
    float m_fHealthRegenPercent = 0.0f;
    float m_fRatingPercent = 0.0f;
    float m_fAbilityDurationPercent = 0.0f;
    float m_fAbilityProbabilityPercent = 0.0f;
    float m_fAbilityPowerPercent = 0.0f;
    float m_fAbilityProficiencyPercent = 0.0f;
    float m_fBuffDurationPercent = 0.0f;
    float m_fBuffProbabilityPercent = 0.0f;
    float m_fBuffPowerPercent = 0.0f;
    float m_fBuffProficiencyPercent = 0.0f;
    float m_fDebuffDurationPercent = 0.0f;
    float m_fDebuffProbabilityPercent = 0.0f;
    float m_fDebuffPowerPercent = 0.0f;
    float m_fDebuffProficiencyPercent = 0.0f;
    float m_fHealthAbilityBoostPercent = 0.0f;
    float m_fEnergyAbilityBoostPercent = 0.0f;
    float m_fCriticalAbilityBoostPercent = 0.0f;
    float m_fDamageAbilityBoostPercent = 0.0f;
    float m_fStrikeAbilityBoostPercent = 0.0f;
    float m_fChargeAbilityBoostPercent = 0.0f;
    float m_fSpecialMoveAbilityBoostPercent = 0.0f;
    float m_fSignatureMoveAbilityBoostPercent = 0.0f;
    float m_fAIBlockReducePercent = 0.0f;
    float m_fAIParryReducePercent = 0.0f;
    float m_fAIReversalReducePercent = 0.0f;
    float m_fAIDifficultyReducePercent = 0.0f;
    float m_fBleedAbilityBoostPercent = 0.0f;
    float m_fNoReverseBoostPercent = 0.0f;
    float m_fCriticalNextBoostPercent = 0.0f;
    float m_fRandomAbilityBoostPercent = 0.0f;

    // What one character gains by these percentages
    float m_fHealth = 0.0f;
    float m_fCurrentHealth = 0.0f;
    float m_fDamage = 0.0f;
    float m_fCriticalProb = 0.0f;
    float m_fCriticalDamage = 0.0f;
    float m_fEnergyGain = 0.0f;
    float m_fBlockPrevent = 0.0f;
    float m_fHealthRegen = 0.0f;
    float m_fRating = 0.0f;

    void ResetAll() { *this = {}; }
    void Describe(Fields& f);
};
