#include "core/balancing/GameVariables.h"
#include "engine/data/Files.h"
#include "engine/data/TemporaryFolder.h"
#include "fight/flow/ModeProgression.h"
#include "game/StartedGame.h"
#include "items/RewardItem.h"
#include "player/PlayerData.h"
#include "player/save/eTutorial.h"
#include "services/ads/AdVendor.h"
#include "services/analytics/Reports.h"
#include "services/vendors/MadeUpVendor.h"
#include "shop/offers/QVOssineManager.h"

#include <gmock/gmock.h>

using testing::HasSubstr;
using testing::IsEmpty;

/// A game that reports to the services of other companies, such as those for analytics. Made-up services take their
/// place, and write what the game tells them into a file.
class Vendors : public GameTest
{
protected:
    void Start(Consent::Answer answer)
    {
        Consent::Set(answer);
        MadeUpVendor::UseEverywhere(folder.Path());
        StartGame();
    }
    std::string Told() const { return Files::Read(folder / "told.txt").ValueOr(""); }

    TemporaryFolder folder;
};

TEST_F(Vendors, HearWhatThePlayerDoesAndTryThingsOut)
{
    const int64_t usual = GameVariables::Instance().PlayerWallet.GoldToCash;
    ASSERT_TRUE(Files::Write(folder / "Payload.txt", R"({"PlayerWallet^GoldToCash": [1, 77]})"));
    Start(Consent::Answer::Yes);
    EXPECT_EQ(GameVariables::Instance().PlayerWallet.GoldToCash, 77);
    PlayerData::Current().m_wallet.AttemptCredit(eCurrency::Cash, 5, "Found");
    EXPECT_THAT(Told(), HasSubstr("SECOND_ATTRIBUTION START"));
    EXPECT_THAT(Told(), HasSubstr(R"(ANALYTICS ACCRUAL Cash {"amount":5,"source":"Found"})"));
    EXPECT_THAT(Told(), HasSubstr("ANALYTICS EVENT Player_Summary"));
    QVOssineManager::OnPackShown({"pack", "4.99", "large", "scored_30m"});
    EXPECT_THAT(Told(), HasSubstr(R"(Offer_Impression {"OfferId":"pack","PriceUsd":4.99,"Arm":"large")"));

    // A vendor's service tries out other numbers for the game's balancing with some players. This trial ends during a
    // match, which must keep its numbers to the end.
    GameManager::m_state = eGameState::GAME;
    Files::Delete(folder / "Payload.txt");
    VendorSdk::OnValuesChanged();
    EXPECT_EQ(GameVariables::Instance().PlayerWallet.GoldToCash, 77);
    GameManager::m_state = eGameState::MENU;
    GameManager::OnStateChanged(eGameState::MENU, eGameState::GAME);
    EXPECT_EQ(GameVariables::Instance().PlayerWallet.GoldToCash, usual);

    Consent::Set(Consent::Answer::No);
    EXPECT_THAT(Told(), HasSubstr("ANALYTICS STOP"));
    const std::string before = Told();
    PlayerData::Current().m_wallet.AttemptCredit(eCurrency::Cash, 5, "Found");
    EXPECT_EQ(Told(), before);
    Consent::Set(Consent::Answer::Yes);
    EXPECT_THAT(Told().substr(before.size()), HasSubstr("ANALYTICS START"));
}

TEST_F(Vendors, HearOfLessonsEndsAndAdverts)
{
    Start(Consent::Answer::Yes);
    Reports::Record("OnFTUE_Exercise", {{"step", "Tap_Right2"}});
    EXPECT_THAT(Told(), HasSubstr("ANALYTICS TUTORIAL 4 "));
    EXPECT_THAT(Told(), HasSubstr(R"(sng_tutorial_complete {"sng_attr_tutorial_id":4})"));
    const std::string before = Told();
    Reports::Record("Skip_Tutorial", {{"lesson", eTutorial::GAMEPLAY_1}});
    EXPECT_THAT(Told().substr(before.size()), HasSubstr("ANALYTICS TUTORIAL -2 ")) << "skipped lessons are over, too";
    Reports::Record("OnPVE_Part_End", {{"part", "Episode"},
                                       {"place", ModeProgression::Place{.season = 0, .episode = 0, .node = 3}},
                                       {"rewards", std::vector<RewardItem>()}});
    EXPECT_THAT(Told(),
                HasSubstr(R"("ModeParameter1":"Season 1","ModeParameter2":"Episode 1","EndType":"Difficulty_End")"));
    AdVendor::OnEarned({.AdNetwork = "AdMob", .Placement = "FreeGold", .Revenue = 0.25});
    EXPECT_THAT(Told(),
                HasSubstr(R"(ATTRIBUTION AD_REVENUE ironsource {"mediation":"admob","currency":"USD","revenue":0.25)"));
    EXPECT_THAT(Told(), HasSubstr(R"(SECOND_ATTRIBUTION AD_REVENUE IronSource {"currency":"USD","revenue":0.25})"));
    PlayerData::Current().m_wallet.AttemptCredit(eCurrency::Gold, 5, "com.quovanegames.kravix.free_gold");
    EXPECT_THAT(Told(), HasSubstr(R"(ACCRUAL Gold {"amount":5,"source":"STORE_NON_IAP")"));
}

TEST_F(Vendors, HearNothingWithoutAYes)
{
    Start(Consent::Answer::No);
    PlayerData::Current().m_wallet.AttemptCredit(eCurrency::Cash, 5, "Found");
    EXPECT_THAT(Told(), IsEmpty());
}
