// What synergies raise. The names are those of the members in CharacterStats.
#pragma once

#include "engine/base/NamedEnum.h"

// Numbers the boosts from synergies, with NONE at 0 and the real kinds from 1 to 35. The order
// resembles eCharStatTypeID, but the values differ, so a cast between the two gives wrong kinds:
// AbilityDuration is 6 there and m_AbilityDurationSynergy is 8 here, and StatBoostAll has no
// counterpart in this list.
NAMED_ENUM(eSynergyMultiplierType, NONE, m_DamageSynergy, m_CritPercentSynergy, m_CritDamageSynergy,
           m_EnergyGainSynergy, m_BlockPreventSynergy, m_HealthRegenSynergy, m_CharRatingSynergy,
           m_AbilityDurationSynergy, m_AbilityProbabilitySynergy, m_AbilityPowerSynergy, m_AbilityProficiencySynergy,
           m_BuffDurationSynergy, m_BuffProbabilitySynergy, m_BuffPowerSynergy, m_BuffProficiencySynergy,
           m_DebuffDurationSynergy, m_DebuffProbabilitySynergy, m_DebuffPowerSynergy, m_DebuffProficiencySynergy,
           m_HealthAbilityBoostSynergy, m_EnergyAbilityBoostSynergy, m_CriticalAbilityBoostSynergy,
           m_DamageAbilityBoostSynergy, m_StrikeAbilityBoostSynergy, m_ChargeAbilityBoostSynergy,
           m_SpecialMoveAbilityBoostSynergy, m_SignatureMoveAbilityBoostSynergy, m_AIBlockReduceSynergy,
           m_AIParryReduceSynergy, m_AIReversalReduceSynergy, m_AIDifficultyReduceSynergy, m_BleedAbilityBoostSynergy,
           m_NoReverseBoostSynergy, m_CriticalNextBoostSynergy, m_RandomAbilityBoostSynergy, MAX)
