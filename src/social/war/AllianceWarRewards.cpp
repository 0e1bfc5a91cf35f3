#include "social/war/AllianceWarRewards.h"

#include "core/data/iCDNEngineJSON.h"
#include "engine/base/Fields.h"

#include <algorithm>

AllianceWarRewards AllianceWarRewards::Load()
{
    AllianceWarRewards rewards;
    (void)iCDNEngineJSON().GetObject("Alliance/AllianceWar/AllianceWarRewardsData.txt", rewards);
    return rewards;
}

const TierAllianceWarReward* AllianceWarRewards::Of(eAllianceWarTier tier) const
{
    const auto found = std::ranges::find(m_AllianceWarRewardsList, tier, &TierAllianceWarReward::m_eAllianceTier);
    return found == m_AllianceWarRewardsList.end() ? nullptr : &*found;
}

void TierAllianceWarReward::Describe(Fields& f)
{
    MEMBERS(f, m_eAllianceTier, m_VictoryRewardList, m_DefeatRewardList, m_ParticipationRewardList);
}

void AllianceWarRewards::Describe(Fields& f) { MEMBERS(f, m_AllianceWarRewardsList); }
