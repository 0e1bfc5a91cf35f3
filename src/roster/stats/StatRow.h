// The eight numbers of a wrestler, each with all members in which it is stored, so that loops can treat all numbers
// alike. Also the factors by which synergies change abilities.
#pragma once

#include "core/balancing/StatBoost.h"
#include "roster/CharacterDetails.h"
#include "roster/kinds/eCharStatTypeID.h"

struct StatRow
{
    float CharacterDefinition::* min;
    float CharacterDefinition::* max;
    float CharacterStats::* plain;
    float CharacterStats::* synergy;
    float CharacterStats::* classBonus;
    float StatBoost::* percent;
    float StatBoost::* amount;
    // true: the wrestler's value is a part of 1, and a synergy of 10 % adds 0.1 to it; false: the synergy adds a tenth
    // of the value
    bool isFraction = false;
};

/// Another value that synergies change: a factor for abilities, or one that weakens the computer opponent.
struct FactorRow
{
    eCharStatTypeID type; // the kind of synergy that raises this value
    float StatBoost::* percent;
    float CharacterStats::* factor;
    float neutral; // the value that has no effect, for wrestlers without a synergy
};

namespace Stats {

#define STAT(name, boost)                                                                                              \
    &CharacterDefinition::m_Min##name, &CharacterDefinition::m_Max##name, &CharacterStats::m_##name,                   \
        &CharacterStats::m_##name##Synergy, &CharacterStats::m_##name##ClassBonus, &StatBoost::m_f##boost##Percent,    \
        &StatBoost::m_f##boost
inline constexpr StatRow all[] = {
    {STAT(Health, Health)},
    {STAT(Damage, Damage)},
    {STAT(CritPercent, CriticalProb), true},
    {STAT(CritDamage, CriticalDamage)},
    {STAT(EnergyGain, EnergyGain), true},
    {STAT(BlockPrevent, BlockPrevent)},
    {STAT(HealthRegen, HealthRegen)},
    {STAT(CharRating, Rating)},
};
#undef STAT

inline constexpr const StatRow &health = all[0], &damage = all[1], &critPercent = all[2], &critDamage = all[3],
                               &energyGain = all[4], &blockPrevent = all[5], &rating = all[7];

#define FACTOR(name, neutral)                                                                                          \
    {eCharStatTypeID::name, &StatBoost::m_f##name##Percent, &CharacterStats::m_##name##Synergy, neutral}
inline constexpr FactorRow factors[] = {
    FACTOR(AbilityDuration, 1.0f),
    FACTOR(AbilityProbability, 1.0f),
    FACTOR(AbilityPower, 1.0f),
    FACTOR(AbilityProficiency, 1.0f),
    FACTOR(BuffDuration, 1.0f),
    FACTOR(BuffProbability, 1.0f),
    FACTOR(BuffPower, 1.0f),
    FACTOR(BuffProficiency, 1.0f),
    FACTOR(DebuffDuration, 1.0f),
    FACTOR(DebuffProbability, 1.0f),
    FACTOR(DebuffPower, 1.0f),
    FACTOR(DebuffProficiency, 1.0f),
    FACTOR(HealthAbilityBoost, 1.0f),
    FACTOR(EnergyAbilityBoost, 1.0f),
    FACTOR(CriticalAbilityBoost, 1.0f),
    FACTOR(DamageAbilityBoost, 1.0f),
    FACTOR(StrikeAbilityBoost, 1.0f),
    FACTOR(ChargeAbilityBoost, 1.0f),
    FACTOR(SpecialMoveAbilityBoost, 1.0f),
    FACTOR(SignatureMoveAbilityBoost, 1.0f),
    FACTOR(BleedAbilityBoost, 1.0f),
    FACTOR(NoReverseBoost, 1.0f),
    FACTOR(CriticalNextBoost, 1.0f),
    FACTOR(RandomAbilityBoost, 1.0f),
    FACTOR(AIBlockReduce, 0.0f),
    FACTOR(AIParryReduce, 0.0f),
    FACTOR(AIReversalReduce, 0.0f),
    FACTOR(AIDifficultyReduce, 0.0f),
};
#undef FACTOR

}
