/*
 * Checks the tables of alliance wars and the records that outlast a single war. The tables for
 * tiers, prizes and the map are loaded from the game's data files and checked for gaps, except
 * where a test delivers a file of its own. The records of a season and of the newest rating are
 * written as text and read back, and they must refuse text that is damaged, repeated or from the
 * future.
 */
#include "fight/episodes/EpisodeData.h"
#include "modes/events/EventData.h"
#include "social/war/AllianceWarRewards.h"
#include "social/war/AllianceWarScoreInfo.h"
#include "social/war/AllianceWarSeasonProgressionData.h"
#include "social/war/WarPersistentData.h"
#include "support/DataFiles.h"

#include <algorithm>

#include <gtest/gtest.h>

TEST(WarTables, HaveATierAndItsPrizesForEachRating)
{
    const AllianceWarScoreInfo scores = AllianceWarScoreInfo::Load();
    const AllianceWarRewards rewards = AllianceWarRewards::Load();
    int last = 0;
    // Tries each whole rating below 6000, so that a gap between two tiers can't hide. The
    // assertions stop at the first bad rating instead of reporting thousands.
    for (double rating = 0.0; rating < 6000.0; ++rating) {
        const auto [tier, factor] = scores.GetAllianceWarTier(rating);
        // Relies on higher tiers having greater values in the enum: as the rating grows, the tier
        // may stay or rise, but never fall.
        ASSERT_GE(static_cast<int>(tier), last) << rating;
        ASSERT_GE(factor, 1.0f) << rating;
        last = static_cast<int>(tier);
        const TierAllianceWarReward* prizes = rewards.RewardsOfTier(tier);
        ASSERT_TRUE(prizes) << rating;
        ASSERT_FALSE(prizes->m_VictoryRewardList.GetAlwaysGiven(20).empty()) << rating;
    }
    // The highest tier must be within reach below a rating of 6000.
    EXPECT_EQ(last, static_cast<int>(eAllianceWarTier::TIER_10));
    EXPECT_EQ(scores.GetAllianceWarTier(-5.0).first, eAllianceWarTier::NONE);
    EXPECT_EQ(scores.GetAttackBonus(0), 50);
    EXPECT_EQ(scores.GetAttackBonus(5) + scores.GetAttackBonus(-1), 0);
}

/// Rewards of wars must not be random: they would look different each time that somebody opens the list, and differ
/// from what the servers pay.
TEST(WarTables, PromiseNothingByChance)
{
    // The file has to be delivered before the rewards are loaded. Of its three options, only the
    // first is certain: the second has a probability of 0.5, and the third draws from a pool. So
    // one item with a quantity of 100 is left.
    DataFiles files;
    files.Deliver("Alliance/AllianceWar/AllianceWarRewardsData.txt", R"({"m_AllianceWarRewardsList": [{
        "m_eAllianceTier": 0, "m_VictoryRewardList": {"m_rewardItemOptionList": [
            {"m_rewardItem": {"m_ItemCategory": 4, "m_subType1": 1, "m_quantity": 100}},
            {"m_probability": 0.5, "m_rewardItem": {"m_ItemCategory": 4, "m_quantity": 5}},
            {"m_rewardOptionType": 1, "m_rewardPoolType": 1}]}}]})");
    const AllianceWarRewards rewards = AllianceWarRewards::Load();
    const auto won = rewards.m_AllianceWarRewardsList.front().m_VictoryRewardList.GetRewardItemList(20);
    ASSERT_EQ(won.size(), 1u);
    EXPECT_EQ(won.front().m_quantity, 100);
}

TEST(WarTables, HaveAMapOnWhichSeveralCanFight)
{
    const auto episode = EpisodeData::LoadFromFile("34_AllianceWars/Battlefield");
    ASSERT_TRUE(episode && episode->m_IsBranchNode);
    const std::vector<EpisodeNode>& nodes = episode->GetDifficulty(0)->Nodes;
    EXPECT_EQ(nodes.size(), 12u);
    for (const EpisodeNode& node : nodes) EXPECT_EQ(node.m_nodeType, eNodeType::PLACEMENT_NODE) << node.m_id;
    // The tests of the war map count on these three nodes, 0 to 2, being open from the start.
    EXPECT_EQ(std::ranges::count_if(nodes, [](const auto& node) { return node.m_parentID.empty(); }), 3)
        << "two friends begin at once";
    // All ways lead to one last node.
    EXPECT_EQ(std::ranges::count_if(nodes, [](const auto& node) { return node.m_childrenID.empty(); }), 1);
}

TEST(WarSeasons, KeepThePlayersPointsOfEachWar)
{
    const auto season = std::make_shared<EventData>(), war = std::make_shared<EventData>();
    season->mode = eGameMode::ALLIANCE_WAR_SEASONS;
    war->mode = eGameMode::ALLIANCE_WAR;
    for (const auto& event : {season, war}) event->league = std::make_shared<QV_League>();
    AllianceWarSeasonProgressionData own(*season);
    EXPECT_EQ(own.Pack(), "034;");
    war->league->id = "Warx14";
    EXPECT_TRUE(own.AddContribution(*war, 149.9));
    // 149.9 was stored as 149, and 149.2 comes to the same, so nothing has changed and nothing
    // needs saving.
    EXPECT_FALSE(own.AddContribution(*war, 149.2)) << "whole points count";
    // The season itself isn't a war, so it can't receive points.
    EXPECT_FALSE(own.AddContribution(*season, 5.0));
    war->league->id = "Warx15";
    own.AddContribution(*war, 34.0);

    season->savedProgression = own.Pack();
    const AllianceWarSeasonProgressionData read(*season);
    EXPECT_EQ(read.ContributionTo(*war), 34.0);
    // The wars are told apart by the ids of their leagues: 149 for the first and 34 for the second
    // make 183.
    EXPECT_EQ(read.Total(), 183.0);
    // Cuts the saved text after at most 13 characters. Reading must then give up altogether rather
    // than keep the wars that happen to be readable.
    season->savedProgression = "2" + own.Pack().substr(1, 12);
    EXPECT_EQ(AllianceWarSeasonProgressionData(*season).NoOfEventsPlayed(), 0) << "half of it makes no sense";
}

TEST(WarSeasons, ShareTheNewestRatingOnly)
{
    WarPersistentData shared;
    EXPECT_TRUE(shared.Load("1766640000;1234.5;"));
    // A rating with the same time as the known one isn't newer, so the first one stays. A newer
    // time without a rating doesn't help either.
    EXPECT_FALSE(shared.Load("1766640000;99;"));
    for (const char* nonsense : {"", "1766640001", "x;y;"}) EXPECT_FALSE(shared.Load(nonsense)) << nonsense;
    EXPECT_FALSE(shared.Load("9766640000;99;")) << "else no later war would change it until then";
    EXPECT_EQ(shared.LastCompletedRating, 1234.5);
}
