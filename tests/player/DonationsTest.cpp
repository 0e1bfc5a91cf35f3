#include "player/Donations.h"

#include "items/ItemInfo.h"
#include "player/OnePlayer.h"
#include "support/DataFiles.h"

using DonationsTest = OnePlayer;

TEST_F(DonationsTest, TakeOneOfWhatThePlayerHasAsOftenAsHisRoleMay)
{
    DataFiles files;
    files.Deliver("Alliance/DonationData.txt", R"({
        "DonorConfig": {"DonorFilter": [-1, 5, 2]},
        "ItemRequestData": [{"ItemRequests": [{"Item": {"m_ItemCategory": 1}, "DonorReward": {"XPEarned": 5}}]}]})");
    const Donations donations = Donations::Load();
    EXPECT_TRUE(donations.CanShowGifting());
    EXPECT_EQ(donations.GetDonationRequestItems().front().ItemRequests.front().DonorReward_.XPEarned, 5);

    const ItemInfo shards = ItemInfo::Of(eItemCategory::GACHA_SHARDS, static_cast<int>(GachaType::EVENT_SHARDS), 0, 1);
    LootCases& cases = Items().m_LootCases;
    EXPECT_FALSE(donations.GetCanDonateRequestItem(Player(), shards, 0, ClanRole::owner));
    cases.AddGachaShards(GachaType::EVENT_SHARDS, 30);
    for (auto [role, most] : {std::pair{ClanRole::none, 0},
                              {ClanRole::owner, 1000},
                              {ClanRole::co_leader, 5},
                              {ClanRole::member, 2},
                              {ClanRole::rookie, 0}}) {
        EXPECT_EQ(donations.GetCanDonateRequestItem(Player(), shards, most - 1, role), most > 0);
        if (role != ClanRole::owner) EXPECT_FALSE(donations.GetCanDonateRequestItem(Player(), shards, most, role));
    }
    Donations::RemoveItemFromInventory(Player(), shards);
    EXPECT_EQ(cases.GetGachaShards(GachaType::EVENT_SHARDS), 29);
}
