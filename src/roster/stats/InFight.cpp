/*
 * Blocking and energy are interpolated between limits from the balancing tables, and critical
 * damage is scaled by a value from there. GainOf runs these same conversions before and after a
 * raise and compares the results.
 */
#include "roster/stats/InFight.h"

#include "core/balancing/GameVariables.h"
#include "roster/stats/StatRow.h"

#include <algorithm>
#include <cmath>

float InFight::Between(float least, float most, float place)
{
    // The clamp keeps a number above 1 from exceeding the limit, so raising a full number further
    // gains nothing.
    return std::lerp(least, most, std::clamp(place, 0.0f, 1.0f));
}

float InFight::BlockedPart(float blockPrevent)
{
    const GAMEPLAY_VARIABLES& v = GameVariables::Instance().GameplayVariables;
    return Between(v.blockPreventMin, v.blockPreventMax, blockPrevent);
}

float InFight::EnergyOfHit(float energyGain)
{
    const GAMEPLAY_VARIABLES& v = GameVariables::Instance().GameplayVariables;
    return Between(v.energyOnHitMin, v.energyOnHitMax, energyGain);
}

float InFight::CriticalExtra(float critDamage)
{
    return critDamage * GameVariables::Instance().CardDamageVariables.DAMAGE_CRITICAL_HIT;
}

float InFight::GainOf(const CharacterDetails& character, eCharStatTypeID number, float part)
{
    const auto grown = [&](const StatRow& stat, float (*inFight)(float)) {
        const float own = character.*stat.plain;
        // A fraction grows by `part` itself, other numbers by that part of their own value. With
        // block limits of 0.2 and 0.7, raising 0.5 by 0.2 gives 0.6, and 0.5 / 0.45 - 1 is a gain
        // of only 11 percent.
        return inFight(own + (stat.isFraction ? part : own * part)) / inFight(own) - 1.0f;
    };
    switch (number) {
    case eCharStatTypeID::BlockPrevent:
        return grown(Stats::blockPrevent, BlockedPart);
    case eCharStatTypeID::EnergyGain:
        return grown(Stats::energyGain, EnergyOfHit);
    case eCharStatTypeID::CriticalDamage:
        // The 1 stands for the ordinary hit, so that whole critical hits are compared, not just
        // their extras.
        return grown(Stats::critDamage, [](float critDamage) { return 1.0f + CriticalExtra(critDamage); });
    default:
        return part;
    }
}
