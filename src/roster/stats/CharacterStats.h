// A wrestler's numbers, in layers: each layer is computed from the one before, and a fight uses the last one.
#pragma once

class Fields;

struct CharacterStats
{
    // --- The wrestler's own numbers, at the current rank and level

    float m_Health = 0.0f;
    float m_Damage = 0.0f;
    // probability of critical hits; the next number is the damage that they add
    float m_CritPercent = 0.0f;
    float m_CritDamage = 0.0f;
    float m_EnergyGain = 0.0f;
    float m_BlockPrevent = 0.0f;
    float m_HealthRegen = 0.0f;
    float m_CharRating = 0.0f;

    // --- With the team's synergies; the factors are for abilities, the last four weaken the computer opponent

    float m_HealthSynergy = 0.0f;
    float m_DamageSynergy = 0.0f;
    float m_CritPercentSynergy = 0.0f;
    float m_CritDamageSynergy = 0.0f;
    float m_EnergyGainSynergy = 0.0f;
    float m_BlockPreventSynergy = 0.0f;
    float m_HealthRegenSynergy = 0.0f;
    float m_CharRatingSynergy = 0.0f;

    float m_AbilityDurationSynergy = 1.0f;
    float m_AbilityProbabilitySynergy = 1.0f;
    float m_AbilityPowerSynergy = 1.0f;
    float m_AbilityProficiencySynergy = 1.0f;
    float m_BuffDurationSynergy = 1.0f;
    float m_BuffProbabilitySynergy = 1.0f;
    float m_BuffPowerSynergy = 1.0f;
    float m_BuffProficiencySynergy = 1.0f;
    float m_DebuffDurationSynergy = 1.0f;
    float m_DebuffProbabilitySynergy = 1.0f;
    float m_DebuffPowerSynergy = 1.0f;
    float m_DebuffProficiencySynergy = 1.0f;
    float m_HealthAbilityBoostSynergy = 1.0f;
    float m_EnergyAbilityBoostSynergy = 1.0f;
    float m_CriticalAbilityBoostSynergy = 1.0f;
    float m_DamageAbilityBoostSynergy = 1.0f;
    float m_StrikeAbilityBoostSynergy = 1.0f;
    float m_ChargeAbilityBoostSynergy = 1.0f;
    float m_SpecialMoveAbilityBoostSynergy = 1.0f;
    float m_SignatureMoveAbilityBoostSynergy = 1.0f;
    float m_BleedAbilityBoostSynergy = 1.0f;
    float m_NoReverseBoostSynergy = 1.0f;
    float m_CriticalNextBoostSynergy = 1.0f;
    float m_RandomAbilityBoostSynergy = 1.0f;
    float m_AIBlockReduceSynergy = 0.0f;
    float m_AIParryReduceSynergy = 0.0f;
    float m_AIReversalReduceSynergy = 0.0f;
    float m_AIDifficultyReduceSynergy = 0.0f;

    // --- Also with the bonus of the wrestler's class against the opponent's: these numbers count in the fight

    int m_ClassBonus = 0; // 1 if this wrestler's class has the advantage, -1 if the opponent's class has it
    float m_HealthClassBonus = 0.0f;
    float m_DamageClassBonus = 0.0f;
    float m_CritPercentClassBonus = 0.0f;
    float m_CritDamageClassBonus = 0.0f;
    float m_EnergyGainClassBonus = 0.0f;
    float m_BlockPreventClassBonus = 0.0f;
    float m_HealthRegenClassBonus = 0.0f;
    float m_CharRatingClassBonus = 0.0f;

    // --- Factors of a single fight

    float m_enhanceDamageAll = 1.0f; // factor for the damage of all moves; the next ones are for some kinds of moves
    float m_enhanceDamageT2T = 1.0f;
    float m_enhanceDamageCharge = 1.0f;
    float m_enhanceDamageSpecial = 1.0f;
    float m_enhanceDamageSignature = 1.0f;
    float m_enhanceDamageSuper = 1.0f;
    float m_enhanceDamageSubmission = 1.0f;
    float m_enhanceDamageCharType = 1.0f;
    float m_enhanceBlock = 1.0f;
    float m_enhanceEnergy = 1.0f;
    float m_enhanceCriticalRate = 1.0f;
    float m_enhanceCriticalDamage = 1.0f;
    float m_enhanceCriticalDamageMiss = 1.0f; // factor for hits that could have been critical, but weren't
    bool m_enhanceDamageFocus = false;
    bool m_enhanceCriticalDamageFocus = false;
    // the wrestler's hits start abilities if they do more damage than this part of m_Damage; 0: no hit does
    float damageThreshold = 0.0f;

    // Each of these functions resets one layer of numbers to the values of the layer before it.
    void ResetSynergizedStats();
    void ResetClassBonusStat();
    void ResetEnhancedStats();

    void Describe(Fields& f);
};
