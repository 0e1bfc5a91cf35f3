// Tests that what a player buys, opens and claims is saved to the disk.
#include "shop/Shopping.h"
#include "engine/data/Storage.h"
#include "engine/data/Text.h"
#include "game/KilledAgainAndAgain.h"
#include "game/Shopper.h"
#include "player/passes/VipPassManager.h"
#include "player/rewards/LootOpening.h"
#include "player/rewards/RewardAnalyser.h"
#include "support/Dice.h"
#include "ui/shared/PanelMenuItemObject.h"

#include <fstream>
#include <random>

namespace {

constexpr int pricePerCase = 10;

const StoreDataItem& LootCase()
{
    return *StoreDataManager::Current().GetStoreDataItem("com.quovanegames.kravix.gacha.main_event");
}
bool Buys(const StoreDataItem& product)
{
    bool isBought = false;
    Till::Buy(product, 1, [&](bool answer) { isBought = answer; });
    return isBought;
}

}

TEST(ShoppingTrip, IsThereTheNextTime)
{
    DateTime::SetClock([] { return DateTime::FromUnixSeconds(1'798'800'000.0); });
    LoadPrices();
    // creates a save with this version: at its first start, a version changes the save by itself, which must not
    // disturb the comparisons below
    Shopper().Packed();
    std::string before;
    {
        Shopper player;
        EXPECT_TRUE(QV_DailyReward::Current().ClaimReward(QV_DailyReward::Month));
        player.Data().m_wallet.AttemptCredit(eCurrency::Gold, 100, "");
        EXPECT_TRUE(Buys(LootCase()));
        EXPECT_TRUE(Buys(LootCase()));
        EXPECT_TRUE(LootOpening::ClaimGacha(GachaType::MAIN_EVENT));
        PlatformStore::SetStore(std::make_unique<GenerousStore>(1'800'000'000));
        EXPECT_TRUE(Buys(*StoreDataManager::Current().GetStoreDataItem("com.quovanegames.kravix.vip_pass_basic")));
        PlatformStore::SetStore(nullptr);
        RewardAnalyser::ProcessItem(ItemInfo(eItemCategory::VIP_POINTS, 0, 0, 0, 0), 120, "");
        EXPECT_EQ(player.Data().m_vipPassManager->GetCurrentVipStage(), 1);
        before = player.Packed();
    }
    {
        Shopper player;
        EXPECT_EQ(player.Packed(), before);
        EXPECT_EQ(player.Cases().GetGachaQuantity(GachaType::MAIN_EVENT), 1);
        EXPECT_EQ(player.Data().m_vipPassManager->GetCurrentVipStage(), 1);
        EXPECT_FALSE(QV_DailyReward::Current().ClaimReward(QV_DailyReward::Month));
    }
    std::printf("%zu bytes packed, the same after a restart\n", before.size());
    QV_DailyReward::Reload();
    DateTime::SetClock({});
}

/// From some loot cases, the player chooses one of several wrestlers. If other wrestlers were offered after a restart,
/// players could restart until they like the choice.
TEST(ShoppingTrip, AnOpenChoiceStaysTheSameUntilOneIsChosen)
{
    constexpr int restarts = 100;
    const auto offered = [] {
        std::vector<std::pair<int, int>> wrestlers;
        for (const Loot& loot : LootOpening::ItemsToChooseFrom(GachaType::CHOICE_WRESTLERS))
            wrestlers.emplace_back(loot.item.m_subType1, loot.item.m_subType2);
        return wrestlers;
    };
    std::vector<std::pair<int, int>> first;
    for (int start = 0; start < restarts; ++start) {
        Shopper player;
        if (start == 0) player.Cases().AddGacha(GachaType::CHOICE_WRESTLERS, 1);
        if (start == 0) first = offered();
        ASSERT_EQ(offered(), first) << "after " << start << " restarts";
        ASSERT_EQ(first.size(), 3u);
        player.Packed();
    }
    {
        Shopper player;
        EXPECT_TRUE(LootOpening::ClaimChosen(LootOpening::ItemsToChooseFrom(GachaType::CHOICE_WRESTLERS).back()));
        player.Packed();
    }
    Shopper player;
    EXPECT_EQ(player.Cases().GetGachaQuantity(GachaType::CHOICE_WRESTLERS), 0);
    EXPECT_TRUE(offered().empty());
}

TEST(ShoppingTrip, TellsWhatIsForSale)
{
    LoadPrices();
    const Shopper player;
    ASSERT_FALSE(StoreDataManager::Current().Sections().empty());
    for (const StoreSection& section : StoreDataManager::Current().Sections())
        for (const StoreSectionGroup& group : section.m_StoreSectionGroup)
            for (const StoreDataItem& product : group.m_StoreDataItemList)
                EXPECT_TRUE(!product.PackName.empty() || !PanelMenuItemObject::GetTitle(product.Info()).empty())
                    << product.m_ItemID;
}

// --- Killed at any moment

/// Earns, buys and opens for ever. Reports at each start whether every case that was bought has been opened or is still
/// there. The number of opened cases is kept in a member of the player that nothing else uses.
TEST(ShoppingTrip, DISABLED_GoesOnForEver)
{
    LoadPrices();
    Shopper player;
    // number of the story's season: in the first one (0), each change is saved at once; later, several changes share a
    // write
    const int season = NewDice()() % 2 ? 2 : 0;
    RemoteSwitches::Get().LocalSaveCounter = 5;
    PlayerData& data = player.Data();
    int& opened = data.m_reservedStatus;
    std::vector<std::string> numbers = Text::Split(data.m_wallet.Pack(), "|");
    int64_t credited = *Text::ToInt64(numbers[4]), debited = *Text::ToInt64(numbers[5]);
    int held = player.Cases().GetGachaQuantity(GachaType::MAIN_EVENT);
    bool isWhole = data.m_wallet.Gold() == credited - debited && debited == int64_t{pricePerCase} * (opened + held);
    std::ofstream said(Storage::PathOf("said"), std::ios::app);
    said << (isWhole ? "start whole " : "start BROKEN ") << credited << " " << debited << " " << opened << " " << held
         << std::endl;
    std::mt19937 random(static_cast<unsigned>(credited));
    for (;;) {
        data.m_wallet.AttemptCredit(eCurrency::Gold, pricePerCase, "");
        if (random() % 3) Buys(LootCase());
        if (random() % 3 && LootOpening::ClaimGacha(GachaType::MAIN_EVENT)) {
            ++opened;
            PlayerSaveData::MarkDirty(eSave::MY_PLAYER);
        }
        Loop::Frame(0.02f);
        GameManager::Manager<PlayerSaveData>()->LateSaveStep(season);
        std::this_thread::sleep_for(std::chrono::milliseconds(2));
    }
}

/// Kills the game several times; tools/proof does so more often.
TEST(ShoppingTrip, LosesNothingThatWasPaidForWhenItIsKilled)
{
    // At the end, the game prints the gold earned, the gold spent, and the loot cases opened and held.
    KillAgainAndAgain("ShoppingTrip.DISABLED_GoesOnForEver");
}
