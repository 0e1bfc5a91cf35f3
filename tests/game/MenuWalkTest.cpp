// For a longer walk than each run takes:
//     SEED=7 STEPS=20000 build/game_tests --gtest_filter=MenuWalk.*
#include "game/MenuWalk.h"
#include "player/PlayerData.h"
#include "roster/CharacterDetails.h"
#include "roster/Warehouse.h"

TEST_F(MenuWalk, OfANewcomerLeadsNowhereWrong) { Walk(); }

namespace {

/// With fighters for teams of each mode.
void MakeRich()
{
    PlayerData& player = PlayerData::Current();
    player.m_XpLevels.m_CurrentXpLevel = 20;
    for (const eCurrency currency : {eCurrency::Gold, eCurrency::Cash})
        player.m_wallet.AttemptCredit(currency, 50'000, "test");
    constexpr size_t fighters = 12;
    for (const auto& [key, who] : Warehouse::Current().m_CharMasterCollection.CharacterDictionary())
        if (key.rarity == eRarity::STAR_3 && player.m_ownedCharacters.size() < fighters)
            player.AddedCharactersToOwnedList(key.characterNames, key.rarity, 1, "");
}

}

TEST_F(MenuWalk, OfARichPlayerLeadsNowhereWrong)
{
    MakeRich();
    Walk();
}

TEST_F(MenuWalk, OfManyHandsLeadsNowhereWrong)
{
    MakeRich();
    hasManyHands = true;
    Walk();
}
