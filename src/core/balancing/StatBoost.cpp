/*
 * Gives a Fields object all the numbers of a StatBoost, in two groups: first the percentages, then
 * the amounts that result from them for one character. ResetAll in the header clears both groups
 * by assigning a fresh object, so a new member is reset without further work, but it must be added
 * to a list here to be described.
 */
#include "core/balancing/StatBoost.h"

#include "engine/base/Fields.h"

void StatBoost::Describe(Fields& f)
{
    MEMBERS(f, m_fHealthPercent, m_fDamagePercent, m_fCriticalProbPercent, m_fCriticalDamagePercent,
            m_fEnergyGainPercent, m_fBlockPreventPercent, m_fHealthRegenPercent, m_fRatingPercent,
            m_fAbilityDurationPercent, m_fAbilityProbabilityPercent, m_fAbilityPowerPercent,
            m_fAbilityProficiencyPercent, m_fBuffDurationPercent, m_fBuffProbabilityPercent, m_fBuffPowerPercent,
            m_fBuffProficiencyPercent, m_fDebuffDurationPercent, m_fDebuffProbabilityPercent, m_fDebuffPowerPercent,
            m_fDebuffProficiencyPercent, m_fHealthAbilityBoostPercent, m_fEnergyAbilityBoostPercent,
            m_fCriticalAbilityBoostPercent, m_fDamageAbilityBoostPercent, m_fStrikeAbilityBoostPercent,
            m_fChargeAbilityBoostPercent, m_fSpecialMoveAbilityBoostPercent, m_fSignatureMoveAbilityBoostPercent,
            m_fAIBlockReducePercent, m_fAIParryReducePercent, m_fAIReversalReducePercent, m_fAIDifficultyReducePercent,
            m_fBleedAbilityBoostPercent, m_fNoReverseBoostPercent, m_fCriticalNextBoostPercent,
            m_fRandomAbilityBoostPercent);
    // These are results for one character rather than settings; they have the same defaults of 0
    // as the percentages.
    MEMBERS(f, m_fHealth, m_fCurrentHealth, m_fDamage, m_fCriticalProb, m_fCriticalDamage, m_fEnergyGain,
            m_fBlockPrevent, m_fHealthRegen, m_fRating);
}
