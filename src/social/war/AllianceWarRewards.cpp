/*
 * Loads the prizes of alliance wars, strips those that depend on chance, and looks up what remains
 * by tier.
 */
#include "social/war/AllianceWarRewards.h"

#include "core/data/iCDNEngineJSON.h"
#include "engine/base/Fields.h"
#include "services/logging/GameLog.h"

#include <algorithm>

static void WithoutChances(RewardList& rewards)
{
    // An option stays only if its probability is exactly 1 and it isn't a pool: 0.99 goes, and so
    // does a pool with probability 1.
    const auto byChance = [](const RewardItemOption& option) {
        return option.m_rewardOptionType == eRewardItemOptionType::REWARD_POOL || option.m_probability != 1.0f;
    };
    if (std::erase_if(rewards.m_rewardItemOptionList, byChance) > 0)
        GameLog::Warn("A war of alliances has prizes that come by chance: nobody gets them");
}

AllianceWarRewards AllianceWarRewards::Load()
{
    AllianceWarRewards rewards;
    (void)iCDNEngineJSON().GetObject("Alliance/AllianceWar/AllianceWarRewardsData.txt", rewards);
    // Filters the lists in place; each list that loses options logs its own warning.
    for (TierAllianceWarReward& tier : rewards.m_AllianceWarRewardsList)
        for (RewardList* list : {&tier.m_VictoryRewardList, &tier.m_DefeatRewardList, &tier.m_ParticipationRewardList})
            WithoutChances(*list);
    return rewards;
}

const TierAllianceWarReward* AllianceWarRewards::RewardsOfTier(eAllianceWarTier tier) const
{
    // The first entry for the tier wins. The result points into this object's list, so it must not
    // outlive either.
    const auto found = std::ranges::find(m_AllianceWarRewardsList, tier, &TierAllianceWarReward::m_eAllianceTier);
    return found == m_AllianceWarRewardsList.end() ? nullptr : &*found;
}

void TierAllianceWarReward::Describe(Fields& f)
{
    MEMBERS(f, m_eAllianceTier, m_VictoryRewardList, m_DefeatRewardList, m_ParticipationRewardList);
}

void AllianceWarRewards::Describe(Fields& f) { MEMBERS(f, m_AllianceWarRewardsList); }
