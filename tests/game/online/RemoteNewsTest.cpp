// What a remote variable has to tell: news of a version, and invitations to a page of the web.
#include "engine/data/Files.h"
#include "engine/data/TemporaryFolder.h"
#include "engine/input/Browser.h"
#include "engine/ui/widgets/Label.h"
#include "fight/flow/LevelManager.h"
#include "game/StartedGame.h"
#include "player/OnePlayer.h"
#include "player/save/TutorialProgressionData.h"
#include "screens/UiFramework.h"
#include "screens/frame/PanelPopupLevelUp.h"
#include "screens/home/PanelMenuHome.h"
#include "screens/home/PanelMenuHomeNewsFeed.h"
#include "screens/home/PanelMenuHomeNewsObject.h"
#include "screens/news/PanelPopupNewsUpdate.h"
#include "screens/news/PanelPopupUrlRedirect.h"
#include "services/utilities/PlayerPrefsManager.h"
#include "services/utilities/ServiceSettings.h"
#include "support/DataFiles.h"
#include "support/Frames.h"
#include "support/UiPlayer.h"
#include "support/servers/BackendServer.h"
#include "support/servers/RemoteDataServer.h"
#include "ui/framework/popups/Popups.h"

class WebInvitation : public OnePlayer
{
protected:
    WebInvitation()
    {
        PlayerPrefsManager::DeleteAll();
        game.Make<TutorialProgressionData>().SetTutorialCompleteAll();
        Player().m_sessionCount = 10;
        StartServices("");
    }
    ~WebInvitation() override { PlayerPrefsManager::DeleteAll(); }
    /// Packages the settings of a popup that invites players to visit a web page. It has the number 7, comes in every
    /// third session from level 2 on, and ends at `end`.
    void Say(const std::string& end)
    {
        m_files.Package(
            "QuovaneGamesData/game_variable_api_files/game_variable_android.txt",
            R"({"status": "ok", "files": [], "gameVariables": {"URL_REDIRECTION": "7;0;)" + end +
                R"(;3;0;2;0;k_URL_SURVEY_TITLE;k_URL_SURVEY_DESC;k_URL_SURVEY_BUTTON;Managers;https://example.org/"}})");
        EXPECT_TRUE(InitializeGameBalancing());
    }
    bool IsInvited(int session)
    {
        Player().m_sessionCount = session;
        return PanelPopupUrlRedirect::AttemptUrlRedirectPopup();
    }

    DataFiles m_files;
};

TEST_F(WebInvitation, ComesNowAndThenUntilItIsFollowed)
{
    UiFramework::Start();
    Say("1700000000"); // the invitation ends in this very second
    EXPECT_FALSE(IsInvited(10)) << "the player is at level 1, and shouldn't be invited";
    Player().m_XpLevels.m_CurrentXpLevel = 2;
    EXPECT_FALSE(IsInvited(11) || IsInvited(12));
    EXPECT_TRUE(IsInvited(13));
    UiPlayer::RunSeconds(0.5f);
    UiPlayer::Click(*PopupManager::GetInstance()->GetPopup<PanelPopupUrlRedirect>(), "buttonOpen");
    EXPECT_EQ(Browser::LastAddress(), "https://example.org/");
    EXPECT_FALSE(IsInvited(16));
    PlayerPrefsManager::DeleteAll();
    EXPECT_TRUE(IsInvited(16));
    now += 1;
    EXPECT_FALSE(IsInvited(16));
}

using ComingHome = GameTest;

/// A player who reaches a new level outside of a fight, for example by a task, must hear of it at once, not only at
/// home.
TEST_F(ComingHome, IsNoNeedToHearOfANewLevel)
{
    StartGame();
    HomeGreetings::greets = true;
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::OBJECTIVES);
    UiPlayer::RunSeconds(1.0f);
    XpLevels& levels = PlayerData::Current().m_XpLevels;
    levels.AddXp(static_cast<int>(levels.GetNextXpLevel()));
    UiPlayer::RunSeconds(2.0f);
    EXPECT_TRUE(PopupManager::GetInstance()->GetPopupActive<PanelPopupLevelUp>());
    HomeGreetings::greets = false;
}

/// Texts that a server has changed are loaded when the player next comes home.
TEST_F(ComingHome, ReadsWhatIsSaidNowOfAFeaturedWrestler)
{
    const TemporaryFolder folder;
    const BackendServer server({.folder = folder.Path()});
    StartGame();
    ProjectManager::GetInstance().newsFeedPluginUrl = server.Url("/news");
    for (const std::string words : {"He is there", "Twice as often"}) {
        ASSERT_TRUE(Files::Write(folder.Path() + "/news/Titan.json",
                                 R"({"feedId": 7, "category": "FEATURE", "eventname": "Titan|STAR_3", "text": ")" +
                                     words + "\"}"));
        UIManager::OnMenuUITransitionEvent(UIManager::MenuState::SQUAD);
        UiPlayer::RunSeconds(1.0f);
        UIManager::OnMenuUITransitionEvent(UIManager::MenuState::HOME);
        const auto* home = Scenes::FindComponent<PanelMenuHome>();
        EXPECT_TRUE(RunFramesUntil([&] { return home->labelFeature->Text() == words; })) << words;
    }
}

/// Each featured wrestler is shown for a while, even if the news don't say for how long.
TEST_F(ComingHome, ShowsEachOfThoseWhoAreFeaturedForAWhile)
{
    const TemporaryFolder folder;
    const BackendServer server({.folder = folder.Path()});
    for (const std::string who : {"Titan", "Oak"})
        ASSERT_TRUE(
            Files::Write(folder.Path() + "/news/" + who + ".json",
                         R"({"category": "FEATURE", "eventname": ")" + who + R"(|STAR_3", "text": ")" + who + "\"}"));
    StartGame();
    ProjectManager::GetInstance().newsFeedPluginUrl = server.Url("/news");
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::SQUAD);
    UiPlayer::RunSeconds(1.0f);
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::HOME);
    const Label& shown = *Scenes::FindComponent<PanelMenuHome>()->labelFeature;
    ASSERT_TRUE(RunFramesUntil([&] { return !shown.Text().empty(); }));
    const std::string first = shown.Text();
    EXPECT_FALSE(UiPlayer::RunUntil([&] { return shown.Text() != first; }, 3.0f));
    EXPECT_TRUE(UiPlayer::RunUntil([&] { return shown.Text() != first; }, 10.0f)) << "the other one's turn";
}

/// The game must ask again for a picture that couldn't be loaded, and for one that has changed since.
TEST_F(ComingHome, ShowsNewsOnceThereIsItsPicture)
{
    const TemporaryFolder folder;
    const BackendServer server({.folder = folder.Path()});
    ServiceSettings::backendInstead = server.Url("");
    const std::string picture = "/pictures/Look.png";
    ASSERT_TRUE(Files::Write(folder.Path() + "/news/Look.json",
                             R"({"feedId": 7, "category": "OFFER", "text": "Look", "picture": ")" + picture + "\"}"));
    StartGame();
    const auto isShown = [] {
        const auto* news = Scenes::FindComponent<PanelMenuHomeNewsFeed>(true);
        return news && std::ranges::any_of(news->gridNews->GetAllInChildren<PanelMenuHomeNewsObject>(true),
                                           [](const auto* card) { return card->Feed().newFeed == 7; });
    };
    ASSERT_TRUE(RunFramesUntil([&] { return !server.Requests(picture).empty(); }));
    UiPlayer::RunSeconds(1.0f);
    EXPECT_FALSE(isShown());
    for (const char* drawn : {"Shelves", "Friends"}) {
        const std::string bytes = Resources::ReadFile("services/news/" + std::string(drawn) + ".png").value_or("");
        ASSERT_TRUE(Files::Write(folder.Path() + picture, bytes));
        const size_t asked = server.Requests(picture).size();
        UIManager::OnMenuUITransitionEvent(UIManager::MenuState::SQUAD);
        UiPlayer::RunSeconds(1.0f);
        UIManager::OnMenuUITransitionEvent(UIManager::MenuState::HOME);
        EXPECT_TRUE(RunFramesUntil([&] { return server.Requests(picture).size() > asked; }, 10.0)) << drawn;
        EXPECT_TRUE(RunFramesUntil(isShown, 10.0)) << drawn;
    }
}

/// The game tells the player once what is new in this version. Other greetings come first, one after each match.
TEST_F(ComingHome, TellsWhatIsNewInThisVersion)
{
    StartGame();
    PlayerData::Current().m_intallDate = std::to_string(GameManager::TimeInSeconds() - 2 * 86'400);
    PlayerData::Current().m_XpLevels.AddXp(10); // experience shows the game that the player has fought
    HomeGreetings::greets = true;
    PopupManager& popups = *PopupManager::GetInstance();
    auto now = static_cast<double>(DateTime::UtcNow().UnixSeconds());
    DateTime::SetClock([&now] { return DateTime::FromUnixSeconds(now); });
    const auto isTold = [&] {
        for (int visit = 0; visit < 6; ++visit) {
            now += 3600; // lets an hour pass, since there must be some time between two offers or news
            LevelManager::OnMatchEnded(60.0, true);
            UIManager::OnMenuUITransitionEvent(UIManager::MenuState::SQUAD);
            UiPlayer::RunSeconds(1.0f);
            UIManager::OnMenuUITransitionEvent(UIManager::MenuState::HOME);
            for (int i = 0; i < 3; ++i) {
                UiPlayer::RunSeconds(2.0f); // gifts come a moment after their popup
                if (popups.GetPopupActive<PanelPopupNewsUpdate>()) return true;
                popups.DeactivatePopup();
            }
        }
        return false;
    };
    ASSERT_TRUE(isTold());
    UiPlayer::Picture("whats_new");
    popups.GetPopup<PanelPopupNewsUpdate>()->ClosePopup(true);
    EXPECT_FALSE(isTold());
    DateTime::SetClock({});
    HomeGreetings::greets = false;
}
