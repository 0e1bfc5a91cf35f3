// Simulated players take random ways through the menus; MenuWalk.h tells what is checked. For longer ways than usual:
// SEED=7 STEPS=20000 build/game_tests --gtest_filter=MenuWalk.*
#include "game/MenuWalk.h"
#include "engine/data/Files.h"
#include "player/PlayerData.h"
#include "roster/CharacterDetails.h"
#include "roster/Warehouse.h"
#include "support/Asked.h"
#include "support/Dice.h"

TEST_F(MenuWalk, OfANewcomerLeadsNowhereWrong) { Walk(); }

namespace {

/// Gives the player a high level, money, and enough fighters for the teams of all modes.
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

TEST_F(MenuWalk, OfAHastyPlayerLeadsNowhereWrong)
{
    MakeRich();
    isHasty = true;
    Walk();
}

/// A walk whose game is killed now and then: it goes on with what was saved, and at the current hour.
class LifeOfMenuWalk : public MenuWalk
{
protected:
    LifeOfMenuWalk() { now = Text::ToDouble(Files::Read(Clock()).ValueOr("")).value_or(now); }
    void OnTimePassed() override { ASSERT_TRUE(Files::Write(Clock(), Text::Exact(now))); }

private:
    static std::string Clock() { return GameProcess::DataFolder() + "/clock"; }
};

TEST_F(LifeOfMenuWalk, DISABLED_Goes)
{
    if (PlayerData::Current().m_XpLevels.m_CurrentXpLevel < 20) MakeRich();
    hasManyHands = true;
    Walk();
}

TEST(MenuWalkOfManyLives, LeadsNowhereWrong)
{
    const TemporaryFolder data;
    std::mt19937 dice = NewDice();
    for (int lives = Asked("LIVES", 2); lives > 0 && !testing::Test::HasFailure(); --lives) {
        GameProcess game("LifeOfMenuWalk.DISABLED_Goes", data.Path());
        for (unsigned left = 100 + dice() % 500; left > 0 && game.IsRunning(); --left)
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
        if (game.IsRunning())
            game.Kill();
        else
            EXPECT_EQ(game.Wait(), 0);
    }
}
