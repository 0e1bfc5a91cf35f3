#include "fight/episodes/EpisodeData.h"
#include "social/war/AllianceWarRewards.h"
#include "social/war/AllianceWarScoreInfo.h"

#include <algorithm>

#include <gtest/gtest.h>

TEST(WarTables, HaveATierAndItsPrizesForEachRating)
{
    const AllianceWarScoreInfo scores = AllianceWarScoreInfo::Load();
    const AllianceWarRewards rewards = AllianceWarRewards::Load();
    int last = 0;
    for (double rating = 0.0; rating < 6000.0; ++rating) {
        const auto [tier, factor] = scores.GetAllianceWarTier(rating);
        ASSERT_GE(static_cast<int>(tier), last) << rating;
        ASSERT_GE(factor, 1.0f) << rating;
        last = static_cast<int>(tier);
        const TierAllianceWarReward* prizes = rewards.Of(tier);
        ASSERT_TRUE(prizes) << rating;
        ASSERT_FALSE(prizes->m_VictoryRewardList.GetAlwaysGiven(20).empty()) << rating;
    }
    EXPECT_EQ(last, static_cast<int>(eAllianceWarTier::TIER_10));
    EXPECT_EQ(scores.GetAllianceWarTier(-5.0).first, eAllianceWarTier::NONE);
    EXPECT_EQ(scores.GetAttackBonus(0), 50);
    EXPECT_EQ(scores.GetAttackBonus(5) + scores.GetAttackBonus(-1), 0);
}

TEST(WarTables, HaveAMapOnWhichSeveralCanFight)
{
    const auto episode = EpisodeData::LoadFromFile("34_AllianceWars/Battlefield");
    ASSERT_TRUE(episode && episode->m_IsBranchNode);
    const std::vector<EpisodeNode>& nodes = episode->GetDifficulty(0)->Nodes;
    EXPECT_EQ(nodes.size(), 12u);
    for (const EpisodeNode& node : nodes) EXPECT_EQ(node.m_nodeType, eNodeType::PLACEMENT_NODE) << node.m_id;
    EXPECT_EQ(std::ranges::count_if(nodes, [](const auto& node) { return node.m_parentID.empty(); }), 1);
    EXPECT_EQ(std::ranges::count_if(nodes, [](const auto& node) { return node.m_childrenID.empty(); }), 1);
    EXPECT_GT(nodes.front().m_childrenID.size(), 1u);
}
