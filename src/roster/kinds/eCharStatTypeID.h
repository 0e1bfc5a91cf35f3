// What a synergy raises.
#pragma once

#include "engine/base/NamedEnum.h"

// Lists what a synergy can raise as consecutive numbers: None is -1, Health is 0,
// RandomAbilityBoost is 34, so Max equals the number of real kinds, 35. A kind inserted in the
// middle shifts those after it.
NAMED_ENUM(eCharStatTypeID, None = -1, Health, Damage, CriticalPerc, CriticalDamage, EnergyGain, BlockPrevent,
           AbilityDuration, AbilityProbability, AbilityPower, AbilityProficiency, BuffDuration, BuffProbability,
           BuffPower, BuffProficiency, DebuffDuration, DebuffProbability, DebuffPower, DebuffProficiency,
           HealthAbilityBoost, EnergyAbilityBoost, CriticalAbilityBoost, DamageAbilityBoost, StrikeAbilityBoost,
           ChargeAbilityBoost, SpecialMoveAbilityBoost, SignatureMoveAbilityBoost, AIBlockReduce, AIParryReduce,
           AIReversalReduce, AIDifficultyReduce, StatBoostAll, BleedAbilityBoost, NoReverseBoost, CriticalNextBoost,
           RandomAbilityBoost, Max)
