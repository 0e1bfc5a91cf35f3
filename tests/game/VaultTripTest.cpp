// Opens loot cases while the game is killed at any moment: no case is lost, and none pays twice.
#include "engine/data/Storage.h"
#include "game/KilledAgainAndAgain.h"
#include "game/SavedPlayer.h"
#include "items/kinds/eCurrency.h"
#include "items/kinds/ePasses.h"
#include "items/tables/ItemTables.h"
#include "player/inventory/PlayerInventory.h"
#include "player/rewards/LootOpening.h"
#include "ui/framework/UIManager.h"

#include <fstream>
#include <random>

namespace {

constexpr GachaType kinds[] = {GachaType::MAIN_EVENT, GachaType::STORY_SHARDS, GachaType::CHAMPIONS_SHARED,
                               GachaType::CHOICE_WRESTLERS};

/// Puts one gold into each case, so that the player's gold tells how many cases were opened.
void PutOneGoldIntoEach()
{
    GachaItem gold(eItemCategory::CURRENCY, static_cast<int>(eCurrency::Gold), -1, 1);
    gold.m_probability = 100;
    GachaItemOption option;
    option.m_probablity = 100;
    option.m_GachaItem = {gold};
    for (Gacha& gacha : ItemTables::Current().m_GachaCollection.All()) gacha.m_GachaOption = {option};
}

void OpenSome(std::mt19937& random)
{
    const GachaType type = kinds[random() % std::size(kinds)];
    if (type == GachaType::CHOICE_WRESTLERS) {
        const std::vector<Loot> offer = LootOpening::ItemsToChooseFrom(type);
        if (!offer.empty()) LootOpening::ClaimChosen(offer.front());
    } else if (random() % 4 == 0) {
        LootOpening::OpenAll(eGachaTabType::ALL);
    } else if (const auto loot = LootOpening::ClaimGacha(type)) {
        PlayerData::Current().m_inventory->AddGachaReRoll(eSeasonPassType::PASS_1);
        if (random() % 2) LootOpening::RerollGacha(*loot);
    }
}

}

/// Never ends. Reports at each start whether the player has one gold for each opened case, and still owns the others.
TEST(VaultTrip, DISABLED_GoesOnForEver)
{
    SavedPlayer player;
    ASSERT_TRUE(player.Load());
    UIManager::SetInitializationComplete(true); // from now on, the player's data is saved
    PutOneGoldIntoEach();
    PlayerData& data = PlayerData::Current();
    LootCases& cases = data.m_inventory->m_ItemsInventory.m_LootCases;
    // the number of cases that were given, in a field of the player's data that nothing else uses
    int& given = data.m_reservedStatus;
    int left = 0;
    for (GachaType type : kinds) left += cases.GetGachaQuantity(type);
    std::ofstream said(Storage::PathOf("said"), std::ios::app);
    said << (data.m_wallet.Gold() + left == given ? "start whole " : "start BROKEN ") << data.m_wallet.Gold()
         << " opened, " << left << " left of " << given << std::endl;

    std::mt19937 random(static_cast<unsigned>(given));
    for (;;) {
        for (GachaType type : kinds)
            if (random() % 2) {
                cases.AddGacha(type, 1);
                ++given;
            }
        for (int i = 0; i < 3; ++i) OpenSome(random);
        PlayerSaveData::MarkDirty(eSave::MY_PLAYER);
        Loop::Frame(0.02f);
        GameManager::Manager<PlayerSaveData>()->LateSaveStep(0);
        std::this_thread::sleep_for(std::chrono::milliseconds(2));
    }
}

/// Kills the game several times; tools/proof does so more often.
TEST(VaultTrip, LosesNoCaseWhenItIsKilled) { KillAgainAndAgain("VaultTrip.DISABLED_GoesOnForEver"); }
