#include "player/OnePlayer.h"

#include "items/tables/ItemTables.h"

using ShardCompletion = OnePlayer;

/// A remote variable allows some loot cases' worth of shards for versus fights. Without it, the player gets no more
/// shards; with it, one more case each time that it is loaded, until that number is reached.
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
    Player().m_ShardCompletionMgr.LoadData("4_-2%&", cases); // allows two more cases of shards
    EXPECT_EQ(cases.GetGachaShards(GachaType::VERSUS_SHARDS), limit);
    EXPECT_EQ(Player().m_ShardCompletionMgr.Pack(), "4_-1%&");
}
