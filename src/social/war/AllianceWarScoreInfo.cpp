/*
 * Loads the scoring table of alliance wars and looks up tiers and attempt bonuses in it, with
 * neutral values where nothing matches.
 */
#include "social/war/AllianceWarScoreInfo.h"

#include "core/data/iCDNEngineJSON.h"
#include "engine/base/Fields.h"

#include <algorithm>

AllianceWarScoreInfo AllianceWarScoreInfo::Load()
{
    AllianceWarScoreInfo info;
    (void)iCDNEngineJSON().GetObject("Alliance/AllianceWar/AllianceWarScoringData.txt", info);
    return info;
}

std::pair<eAllianceWarTier, float> AllianceWarScoreInfo::GetAllianceWarTier(double warRating) const
{
    // The first matching entry wins if ranges overlap. Comparing as double keeps fractions: 1000.5
    // is above a MinRange of 1000.
    const auto tier = std::ranges::find_if(AllianceTierInfoList, [warRating](const AllianceTierInfo& each) {
        return static_cast<double>(each.MinRange) < warRating &&
               (each.MaxRange == -1 || warRating < static_cast<double>(each.MaxRange));
    });
    if (tier == AllianceTierInfoList.end()) return {eAllianceWarTier::NONE, 1.0f};
    return {tier->m_eAllianceWarTier, tier->MuliplierVal};
}

int AllianceWarScoreInfo::GetAttackBonus(int attempt) const
{
    // A negative attempt becomes a huge index, so it gets 0 like one past the end. With {30, 10},
    // attempt 1 gives 10 and attempt 2 gives 0.
    const auto place = static_cast<size_t>(attempt);
    return place < AttackBonusValue.size() ? AttackBonusValue[place] : 0;
}

void AllianceTierInfo::Describe(Fields& f) { MEMBERS(f, m_eAllianceWarTier, MinRange, MaxRange, MuliplierVal); }

void AllianceWarScoreInfo::Describe(Fields& f)
{
    MEMBERS(f, AllianceTierInfoList, NodeTransitionValue, AttackBonusValue, Delta_P, C_const, F_const, G_const);
}
