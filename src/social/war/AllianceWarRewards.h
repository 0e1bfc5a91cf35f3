// What a war of alliances pays in each tier.
#pragma once

#include "items/Reward.h"
#include "social/war/eAllianceWarTier.h"

struct TierAllianceWarReward
{
    eAllianceWarTier m_eAllianceTier = eAllianceWarTier::NONE;
    RewardList m_VictoryRewardList, m_DefeatRewardList;
    RewardList m_ParticipationRewardList; // rewards for members who have defended or attacked

    void Describe(Fields& f);
};

struct AllianceWarRewards
{
    std::vector<TierAllianceWarReward> m_AllianceWarRewardsList;

    /// Reads the table, but leaves out rewards that would only come by chance: wars must pay what their page promises.
    static AllianceWarRewards Load();
    /// Returns what a war pays in this tier; null if the tier has no rewards.
    const TierAllianceWarReward* RewardsOfTier(eAllianceWarTier tier) const;
    void Describe(Fields& f);
};
