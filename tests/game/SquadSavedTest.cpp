// Wrestlers who become better, on the disk.
#include "engine/data/Storage.h"
#include "engine/data/Text.h"
#include "game/RemoteSwitches.h"
#include "game/Shopper.h"
#include "player/Training.h"
#include "roster/CharacterDetails.h"
#include "support/GameProcess.h"

#include <fstream>

namespace {

CharacterDetails& Titan()
{
    return *PlayerData::Current().GetOwnedCharacterDetails(eCharacterNames::Titan, eRarity::STAR_1);
}
/// What he paid with and what he got.
std::string Books(Shopper& player)
{
    int things = 0;
    const std::vector<ItemInfo> materials = Training::MaterialsOf(Titan());
    for (const ItemInfo& item : materials)
        things += player.Data().m_inventory->m_ItemsInventory.Count({item.Item, item.Subtype1, item.Subtype2});
    return Text::Format("{0} cash, {1} weights, {2} materials, rank {3}, level {4}, experience {5}",
                        player.Data().m_wallet.Cash(), Training(Titan()).All().size(), things, Titan().m_currentRank,
                        Titan().m_currentLevel, Titan().m_currentXp);
}
int Sum(const std::string& books) { return static_cast<int>(std::hash<std::string>()(books) % 1'000'000'007u); }

/// One frame's worth of a player's life: he wins what his wrestler needs next, or uses it.
void LiveOn(PlayerData& player)
{
    const Training training(Titan());
    if (training.IsMaxedOut()) {
        player.m_ownedCharacters.erase(PlayerData::KeyOf(eCharacterNames::Titan, eRarity::STAR_1));
        player.AddedCharactersToOwnedList(eCharacterNames::Titan, eRarity::STAR_1, 1, "");
    } else if (const std::optional<ItemInfo> missing = training.Missing()) {
        player.m_inventory->m_ItemsInventory.Add({missing->Item, missing->Subtype1, missing->Subtype2},
                                                 std::max(missing->Quantity, 2));
    } else if (!training.IsPossible()) {
        player.m_wallet.AttemptCredit(eCurrency::Cash, 300, "");
    } else if (training.CanPromote()) {
        training.Promote([](bool isPaid) { EXPECT_TRUE(isPaid); });
    } else {
        training.Train(training.Suggested(), [](bool isPaid) { EXPECT_TRUE(isPaid); });
    }
}

}

/// Says of each start whether what he has fits together: a sum of it lies in a number that nothing else uses.
TEST(SavedSquad, DISABLED_TrainsForEver)
{
    Shopper player;
    PlayerData& data = player.Data();
    if (data.m_ownedCharacters.empty()) data.AddedCharactersToOwnedList(eCharacterNames::Titan, eRarity::STAR_1, 1, "");
    const int season = GameProcess::Argument() == "late" ? 2 : 0; // then several changes share a write
    RemoteSwitches::Get().LocalSaveCounter = 5;
    int& noted = data.m_reservedStatus;
    const std::string books = Books(player);
    std::ofstream said(Storage::PathOf("said"), std::ios::app);
    said << (noted == 0 || noted == Sum(books) ? "whole " : "BROKEN ") << books << std::endl;
    for (;;) {
        LiveOn(data);
        noted = Sum(Books(player));
        PlayerSaveData::MarkDirty(eSave::MY_PLAYER);
        Loop::Frame(0.02f);
        GameManager::Manager<PlayerSaveData>()->LateSaveStep(season);
        std::this_thread::sleep_for(std::chrono::milliseconds(2));
    }
}

/// tools/squad_proof asks for more rounds.
TEST(SavedSquad, IsNeverHalfTrainedWhenTheGameIsKilled)
{
    Shopper::KillAgainAndAgain("SavedSquad.DISABLED_TrainsForEver");
}
