// One player, two devices, and one of them has another version of the game: neither loses or gains anything by that.
#include "engine/data/Files.h"
#include "engine/data/KeptFiles.h"
#include "game/online/AccountRun.h"
#include "player/rewards/RewardLedger.h"
#include "player/save/SectionKeys.h"
#include "player/save/TutorialProgressionData.h"

namespace {

constexpr const char *newSection = "hallOfFame", *won = "DuelX17/points/3";

/// A device that is started while the player's other one has a later version of the game.
class LateRun : public AccountRun
{
protected:
    void Begin() override
    {
        Game::Start();
        Scenes::Load(firstScene);
    }
};

/// A device whose version of the game knows one section more.
class NextRun : public AccountRun
{
protected:
    void Begin() override
    {
        std::vector<std::string> keys = SectionKeys::Here({});
        keys.push_back(newSection);
        SectionKeys::StoreHere(keys);
        Preferences::SetText(newSection, R"({"Oak":1987})");
        StartGame();
    }
};

class OlderGame : public testing::Test
{
protected:
    int Run(const std::string& what, const TemporaryFolder& device) const
    {
        const std::vector<std::string> names = Text::Split(what, " ");
        const int code = GameProcess(names[0] + ".DISABLED_" + names[1], device.Path(), server.Url("")).Wait();
        // waits, since saves are told apart by the second in which they were written
        (void)RunFramesUntil([] { return false; }, 1.1);
        return code;
    }
    void SetUp() override
    {
        ASSERT_EQ(Run("AccountRun HasWonSomething", one), 0);
        std::filesystem::copy(one.Path(), two.Path(), std::filesystem::copy_options::recursive);
    }
    static Json Kept(const TemporaryFolder& device)
    {
        return Json::Parse(Files::Read(device / "Preferences.json").ValueOr("")).ValueOr({});
    }

    BackendServer server;
    TemporaryFolder one, two;
};

}

TEST_F(AccountRun, DISABLED_HasWonSomething)
{
    ASSERT_TRUE(SignUp("Oak"));
    GameManager::Manager<TutorialProgressionData>()->SetTutorialComplete(eTutorial::UPGRADE_1);
    RewardLedger::Current().MarkAsPaid(won);
    EXPECT_TRUE(Saves(6000));
}

TEST_F(AccountRun, DISABLED_IsOfALaterVersion)
{
    PlayerData::Current().m_buildVersion = "99.001.0000";
    EXPECT_TRUE(Saves(7000));
}

/// The player is told that the other device has a later version.
TEST_F(LateRun, DISABLED_IsTurnedAway)
{
    const auto isTold = [] {
        PanelPopupOk* notice = PopupManager::GetInstance() ? Shown<PanelPopupOk>() : nullptr;
        return notice && UiPlayer::TextOf(*notice, "labelInfo") == Texts::Get("k_POP_LATER");
    };
    EXPECT_TRUE(RunFramesUntil(isTold, 60.0));
    UiPlayer::RunSeconds(2.0f);
}

TEST_F(OlderGame, ChangesNothingWhereALaterOneHasPlayed)
{
    ASSERT_EQ(Run("AccountRun IsOfALaterVersion", two), 0);
    const Json there = server.Player("Oak")["saves"], here = Kept(one);
    ASSERT_EQ(Run("LateRun IsTurnedAway", one), 0);
    EXPECT_EQ(server.Player("Oak")["saves"], there);
    for (const std::string& key : SectionKeys::In(here, {})) EXPECT_EQ(Kept(one)[key], here[key]) << key;
}

TEST_F(NextRun, DISABLED_HasPlayed) { EXPECT_TRUE(Saves(7000)); }
TEST_F(AccountRun, DISABLED_PlaysOnWithThat)
{
    EXPECT_EQ(Gold(), 7000);
    EXPECT_TRUE(Saves(7500));
}
TEST_F(AccountRun, DISABLED_HasThatToo) { EXPECT_EQ(Gold(), 7500); }

/// Sections that only one of two versions knows stay in the save, whichever device sends it.
TEST_F(OlderGame, CarriesAlongWhatItDoesNotKnow)
{
    ASSERT_EQ(Run("NextRun HasPlayed", two), 0);
    ASSERT_EQ(Run("AccountRun PlaysOnWithThat", one), 0);
    const TemporaryFolder three;
    std::filesystem::copy(two.Path(), three.Path(), std::filesystem::copy_options::recursive);
    ASSERT_EQ(Run("AccountRun HasThatToo", three), 0);
    EXPECT_EQ(Kept(one)[newSection].Text(), R"({"Oak":1987})");
    EXPECT_EQ(Kept(three)[newSection].Text(), R"({"Oak":1987})");
}

TEST_F(AccountRun, DISABLED_KnowsWhatWasPaid)
{
    EXPECT_TRUE(RewardLedger::Current().IsPaid(won));
    EXPECT_FALSE(RewardLedger::Current().IsLost());
}

/// Games from before the ledger of paid rewards drop it when they take over a later save.
TEST_F(OlderGame, GetsItsLedgerBackFromTheServer)
{
    Json preferences = Kept(one);
    ASSERT_TRUE(preferences.Remove(RewardLedger::saveKey));
    ASSERT_TRUE(Files::Write(one / "Preferences.json", preferences.Write()));
    EXPECT_EQ(Run("AccountRun KnowsWhatWasPaid", one), 0);
}
