// For a longer walk than each run takes:
//     SEED=7 STEPS=20000 build/game_tests --gtest_filter=MenuWalk.*
#include "game/MenuWalk.h"
#include "player/PlayerData.h"
#include "roster/CharacterDetails.h"
#include "roster/Warehouse.h"

TEST_F(MenuWalk, OfANewcomerLeadsNowhereWrong) { Walk(); }

TEST_F(MenuWalk, OfARichPlayerLeadsNowhereWrong)
{
    PlayerData& player = PlayerData::Current();
    player.m_XpLevels.m_CurrentXpLevel = 20;
    for (const eCurrency currency : {eCurrency::Gold, eCurrency::Cash})
        player.m_wallet.AttemptCredit(currency, 50'000, "test");
    constexpr size_t fighters = 12; // for teams of each mode
    for (const auto& [key, who] : Warehouse::Current().m_CharMasterCollection.CharacterDictionary())
        if (key.rarity == eRarity::STAR_3 && player.m_ownedCharacters.size() < fighters)
            player.AddedCharactersToOwnedList(key.characterNames, key.rarity, 1, "");
    Walk();
}
