// A player with hundreds of characters: the save is read and written without a noticeable delay. Times are processor
// time.
#include "engine/data/KeptFiles.h"
#include "engine/data/Storage.h"
#include "game/SavedPlayer.h"
#include "player/COwnedCharacter.h"
#include "roster/CharacterDetails.h"

#include <filesystem>
#include <gtest/gtest.h>

namespace {

constexpr int many = 300;
constexpr double patience = 4.0; // factor on all time limits, since the machine may be slow or busy

/// A roster in which the game's characters come over and over, under other numbers.
std::shared_ptr<Warehouse> LargeWarehouse()
{
    RegisterFightTypes(); // needed for the characters' abilities
    auto warehouse = std::make_shared<Warehouse>();
    warehouse->InitializeNow();
    std::vector<CharacterDefinition> models, definitions;
    for (const auto& [key, character] : warehouse->m_CharMasterCollection.CharacterDictionary())
        models.push_back(*character);
    for (int i = 0; i < many; ++i) {
        definitions.push_back(models[static_cast<size_t>(i) % models.size()]);
        definitions.back().m_eNames = static_cast<eCharacterNames>(i + 1);
    }
    warehouse->m_CharMasterCollection.SetDefinitions(std::move(definitions));
    warehouse->m_CharMasterCollection.InitializeData(warehouse->m_CharRankConfigCollection,
                                                     warehouse->m_synergyCollection);
    return warehouse;
}

}

TEST(ManyCharacters, AreSavedAndLoadedUnnoticed)
{
    std::shared_ptr<Warehouse> warehouse = LargeWarehouse();
    {
        SavedPlayer player;
        player.game.SetManager(warehouse);
        for (const auto& [key, character] : warehouse->m_CharMasterCollection.CharacterDictionary())
            PlayerData::Current().AddedCharactersToOwnedList(key.characterNames, key.rarity, 2, "");
        std::string packed;
        double seconds = 1.0; // time of the quickest try, since other programs slow some tries down
        for (int i = 0; i < 20; ++i) {
            double begun = SavedPlayer::WorkSeconds();
            packed = PlayerData::Current().PackCharacters();
            seconds = std::min(seconds, SavedPlayer::WorkSeconds() - begun);
        }
        std::printf("packed in %.2f ms\n", seconds * 1000.0);
        EXPECT_LT(seconds, 0.001 * patience);
        Preferences::SetText("MyCharacters", Json(packed).Write());
        Preferences::SetText("Wallet", Json("10|60|0|0|10|0|100|40").Write());
        Preferences::Save();
        ASSERT_TRUE(KeptFiles::Finish());
        EXPECT_LT(std::filesystem::file_size(Storage::PathOf("Preferences.json")), 150'000u);
    }
    SavedPlayer player;
    player.game.SetManager(warehouse);
    ASSERT_TRUE(player.Load());
    std::printf("loaded in %.0f ms, longest frame %.1f ms\n", player.secondsToLoad * 1000.0,
                player.longestFrame * 1000.0);
    EXPECT_EQ(PlayerData::Current().m_ownedCharacters.size(), static_cast<size_t>(many));
    EXPECT_LT(player.secondsToLoad, 0.1 * patience);
    EXPECT_LT(player.longestFrame, 0.016 * patience);
}
