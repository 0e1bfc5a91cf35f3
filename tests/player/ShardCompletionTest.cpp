#include "player/OnePlayer.h"

#include "items/tables/ItemTables.h"

using ShardCompletion = OnePlayer;

/// Shards of versus fights are being phased out. Each time the save is read, the player's incomplete loot case is
/// completed, as often as a remote variable allows. After that, the player gets no more such shards.
TEST_F(ShardCompletion, TheShardsOfVersusFightsRunOut)
{
    LootCases& cases = Items().m_LootCases;
    cases.AddGachaShards(GachaType::VERSUS_SHARDS, 7);
    int limit = ItemTables::Current().GetGacha(GachaType::VERSUS_SHARDS)->m_MaxShardLimit;
    ASSERT_GT(limit, 7);
    Player().m_ShardCompletionMgr.Initialize();
    cases.AddGachaShards(GachaType::VERSUS_SHARDS, 1);
    EXPECT_EQ(cases.GetGachaShards(GachaType::VERSUS_SHARDS), 7);
    cases.AddGachaShards(GachaType::STORY_SHARDS, 1);
    EXPECT_EQ(cases.GetGachaShards(GachaType::STORY_SHARDS), 1);
    // "4_-2": the game may complete two more loot cases of kind 4
    Player().m_ShardCompletionMgr.LoadData("4_-2%&", cases);
    EXPECT_EQ(cases.GetGachaShards(GachaType::VERSUS_SHARDS), limit);
    EXPECT_EQ(Player().m_ShardCompletionMgr.Pack(), "4_-1%&");
}
