// A player's progress at the game's servers. Each start of the game is a process of its own, with the data of one
// device.
#include "backend/LeagueSource.h"
#include "backend/QV_Login.h"
#include "backend/QV_Player.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/async/QV_ServerLayer.h"
#include "core/balancing/GameVariables.h"
#include "core/helpers/OfPlayer.h"
#include "engine/Engine.h"
#include "engine/data/DateTime.h"
#include "engine/data/Files.h"
#include "engine/data/KeptFiles.h"
#include "engine/data/Storage.h"
#include "engine/data/Texts.h"
#include "engine/data/bytes/Encoding.h"
#include "engine/input/Browser.h"
#include "engine/input/Clipboard.h"
#include "engine/input/Input.h"
#include "engine/input/Mouse.h"
#include "engine/net/TcpConnection.h"
#include "engine/net/WebRequest.h"
#include "engine/render/Window.h"
#include "engine/ui/Widgets.h"
#include "fight/engine/KRN.h"
#include "fight/flow/AutoPlay.h"
#include "fight/flow/MatchChoice.h"
#include "game/online/AccountRun.h"
#include "online/AsyncGameManager.h"
#include "online/DeleteAccount.h"
#include "player/drills/TrainingProgressStore.h"
#include "player/inventory/PlayerInventory.h"
#include "player/rewards/RewardAnalyser.h"
#include "player/save/TutorialProgressionData.h"
#include "screens/home/HomeGreetings.h"
#include "screens/localmp/LocalMpLobby.h"
#include "screens/localmp/PanelMenuMultiplayerHostJoin.h"
#include "screens/profile/PanelPopupLogin.h"
#include "screens/profile/PanelPopupPlayerProfile.h"
#include "screens/profile/PanelPopupProfileSelect.h"
#include "screens/settings/PanelMenuSettings.h"
#include "services/analytics/Consent.h"
#include "services/utilities/PlayerPrefsManager.h"
#include "shop/offers/OfferManager.h"
#include "social/alliance/AllianceManager.h"
#include "support/Asked.h"
#include "support/ClockAhead.h"
#include "support/Hears.h"
#include "ui/framework/PanelNotification.h"
#include "ui/framework/popups/PanelPopupOk.h"
#include "ui/framework/popups/PanelPopupYesNo.h"

#include <filesystem>
#include <gmock/gmock.h>

namespace {

// file in the player's data, written once the game has said that there is no network
constexpr const char* offlineNote = "/offline";

/// A start of the game that opens a dialog on the way to the menu.
class BrokenStartRun : public AccountRun
{
protected:
    void Begin() override
    {
        Game::Start();
        Preferences::SetInt("EulaAccepted", 1);
        Scenes::Load(firstScene);
    }

    /// Presses the notice's button once the network is back, at this moment of a frame.
    static void TriesAgain(Event<>& moment)
    {
        bool wasTold = false;
        const Connection presses = moment.Connect([&] {
            PanelPopupOk* notice = PopupManager::GetInstance() ? Shown<PanelPopupOk>() : nullptr;
            if (notice && !std::exchange(wasTold, true))
                EXPECT_TRUE(Files::Write(GameProcess::DataFolder() + offlineNote, ""));
            if (notice && GameManager::IsNetworkConnected()) notice->OnButton_Center();
        });
        EXPECT_TRUE(RunUntilMenu(UIManager::MenuState::INTRO_TOUCH));
        EXPECT_TRUE(wasTold);
    }
};

/// A start of the game after which nobody touches the mouse.
class UntouchedRun : public AccountRun
{
protected:
    void Begin() override
    {
        Input::Add<Mouse>();
        StartGame();
    }
};

class Account : public testing::Test
{
protected:
    static int Run(const char* what, const TemporaryFolder& device, const BackendServer& server,
                   const std::string& run = "AccountRun")
    {
        return GameProcess(run + ".DISABLED_" + what, device.Path(), server.Url("")).Wait();
    }
    /// Plays on the second device while the game runs on the first one.
    static void PlaysOnBoth(
        const std::string& what, const TemporaryFolder& one, const TemporaryFolder& two, const BackendServer& server,
        const std::string& run = "AccountRun", const std::function<void()>& then = [] {})
    {
        GameProcess playing(run + ".DISABLED_" + what, one.Path(), server.Url(""));
        EXPECT_TRUE(RunFramesUntil(
            [&] { return Text::Contains(server.Player("Oak")["attribs"]["customData"].Text(), "|6000|"); }, 60.0));
        (void)RunFramesUntil([] { return false; },
                             1.1); // waits, since saves are told apart by the second in which they were written
        EXPECT_EQ(Run("PlaysMeanwhile", two, server), 0);
        then();
        EXPECT_EQ(playing.Wait(), 0);
    }
};

}

TEST_F(AccountRun, DISABLED_MakesAnAccount)
{
    EXPECT_TRUE(AsyncGameManager::IsGuest());
    LeagueSource& source = LeagueSource::Current();
    for (const QV_Leagues::League& league : source.leagues.All())
        if (source.Join(league->id)) (void)source.AddScore(league->id, league->leaderboardConfigs.front().id, 70.0);
    PlayerSaveData::MarkDirty(eSave::EXISTING_EVENT_DATA);
    ASSERT_TRUE(AsyncGameManager::UpdateUserName("Oak"));
    ASSERT_TRUE(Comes<PanelPopupOk>());
    UiPlayer::Picture("account_made");
    Shown<PanelPopupOk>()->OnButton_Center();
    ASSERT_TRUE(IsAtHomeAgain());
    EXPECT_EQ(AsyncGameManager::GetUserName(), "Oak");
    EXPECT_FALSE(AsyncGameManager::IsGuest());
    EXPECT_TRUE(Saves(4321));
    SignIn("Oak");
    EXPECT_TRUE(RunFramesUntil([] { return !AsyncGameManager::CanSignIn(); }));
    const Json known = DeleteAccount::Identities();
    EXPECT_EQ(known["UserManagementData"]["Vantorix"].Text(), "Oak");
    EXPECT_EQ(known["Facebook"].Text(), QV_AsyncMultiplayer::Instance()->player->FB_ID);
}

/// The player has an account with only a name, which can't be used on other devices. So the game offers to sign in.
TEST_F(AccountRun, DISABLED_IsOfferedOtherDevices)
{
    ASSERT_TRUE(SignUp("Oak"));
    GameManager::Manager<TutorialProgressionData>()->SetTutorialComplete(eTutorial::UPGRADE_1);
    PlayerPrefsManager::SetInt("HasFought", 1);
    HomeGreetings::greets = true;
    UIManager::SetIntroComplete(true);
    const auto isOffered = [] {
        return Shown<PanelPopupYesNo>() && Shown<PanelPopupYesNo>()->callbackTag == "OtherDevices";
    };
    for (int visit = 0; visit < 6 && !isOffered(); ++visit) { // today's gifts come first
        HomeGreetings::mayInterrupt = true;
        UIManager::OnMenuUITransitionEvent(UIManager::MenuState::SQUAD);
        UiPlayer::RunSeconds(1.0f);
        UIManager::OnMenuUITransitionEvent(UIManager::MenuState::HOME);
        for (int i = 0; i < 3 && !isOffered(); ++i) {
            PopupManager::GetInstance()->DeactivatePopup();
            UiPlayer::RunSeconds(2.0f);
        }
    }
    ASSERT_TRUE(isOffered());
    UiPlayer::Picture("account_other_devices");
    Shown<PanelPopupYesNo>()->OnButton_Right();
    ASSERT_TRUE(Comes<PanelPopupLogin>());
    SignInInBrowser("Oak");
    EXPECT_TRUE(RunFramesUntil([] { return !AsyncGameManager::CanSignIn(); }));
    HomeGreetings::greets = false;
}

/// The player makes an account because the alliance's events need one.
TEST_F(AccountRun, DISABLED_MakesAnAccountAtTheEvents)
{
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::EVENTS);
    ASSERT_TRUE(AsyncGameManager::UpdateUserName("Oak"));
    ASSERT_TRUE(Comes<PanelPopupOk>());
    const std::string reminder = Texts::Get("k_LOGIN_ALERT_TITLE");
    PanelNotification::AddMessage("Login", reminder, ""); // this notification waits behind the dialog
    Shown<PanelPopupOk>()->OnButton_Center();
    ASSERT_TRUE(RunFramesUntil([] { return UIManager::GetStateMenu() == UIManager::MenuState::NULL_; }));
    EXPECT_TRUE(RunUntilMenu(UIManager::MenuState::EVENTS))
        << "the player should come to the events without touching the title";
    EXPECT_EQ(AsyncGameManager::GetUserName(), "Oak");
    const auto isReminded = [&] {
        return UiPlayer::TextOf(*Scenes::FindComponent<PanelNotification>(true), "labelTitle") == reminder;
    };
    EXPECT_FALSE(RunFramesUntil(isReminded, 3.0))
        << "the player has a name now, and shouldn't be reminded to choose one";
}

/// The server's answer about the new name comes during a match. The player sees it in the menu, and stays there.
TEST_F(AccountRun, DISABLED_IsNamedInAMatch)
{
    MatchChoice().Begin();
    ASSERT_TRUE(RunFramesUntil([] { return KRN::gameRunning; }));
    ASSERT_TRUE(AsyncGameManager::UpdateUserName("Oak"));
    (void)RunFramesUntil([] { return !QV_AsyncMultiplayer::IsBusy(); });
    UiPlayer::RunSeconds(1.0f);
    GameManager::m_instance->AttemptChangeState(eGameState::MENU, true);
    ASSERT_TRUE(Comes<PanelPopupOk>());
    ASSERT_TRUE(RunUntilMenu(UIManager::MenuState::HOME));
    UiPlayer::RunSeconds(2.0f);
    EXPECT_TRUE(Shown<PanelPopupOk>());
}

/// The server's answer about a new name comes while the player is in a friend's lobby, and must not take them out of
/// it.
TEST_F(AccountRun, DISABLED_IsNamedInALobby)
{
    PanelMenuMultiplayerHostJoin::Show(eMultiplayerConnectionType::WIFI);
    ASSERT_TRUE(RunFramesUntil([] { return LocalMpLobby::Get() != nullptr; }));
    LocalMpLobby::Get()->Host();
    ASSERT_TRUE(AsyncGameManager::UpdateUserName("Oak"));
    (void)RunFramesUntil([] { return !QV_AsyncMultiplayer::IsBusy(); });
    UiPlayer::RunSeconds(1.0f);
    EXPECT_EQ(Shown<PanelPopupOk>(), nullptr);
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::HOME);
    EXPECT_TRUE(Comes<PanelPopupOk>());
}

/// The player plays while no server answers. The device's clock is two hours behind the server's.
TEST_F(AccountRun, DISABLED_PlaysWithoutTheServer)
{
    constexpr int64_t behind = 7200;
    DateTime::SetClock([then = DateTime::FromUnixSeconds(DateTime::UtcNow().UnixSeconds() - behind)] { return then; });
    EXPECT_EQ(AsyncGameManager::GetUserName(), "Oak");
    EXPECT_EQ(Gold(), 4321);
    (void)PlayerData::Current().m_wallet.AttemptCredit(eCurrency::Gold, 79, "won");
    UiPlayer::RunSeconds(1.5f);
    DateTime::SetClock({});
}

/// A player who has never chosen a name signs in at once.
TEST_F(AccountRun, DISABLED_SignsInAtOnce)
{
    ASSERT_TRUE(SignInAsNew("Mary-Ann Lou"));
    EXPECT_EQ(AsyncGameManager::GetUserName(), "Mary-Ann");
    const QV_Player& player = *QV_AsyncMultiplayer::Instance()->player;
    EXPECT_NE(player.userName, player.FB_ID)
        << "by the account's id, others find out that she signs in as Mary-Ann Lou";
    EXPECT_TRUE(Saves(4321));
}

TEST_F(AccountRun, DISABLED_IsMaryAnn)
{
    EXPECT_EQ(AsyncGameManager::GetUserName(), "Mary-Ann");
    EXPECT_EQ(Gold(), 4321);
}

TEST_F(AccountRun, DISABLED_PlaysWithoutAKnownAccount)
{
    EXPECT_TRUE(AsyncGameManager::IsGuest());
    EXPECT_EQ(Gold(), 4321);
    ASSERT_TRUE(Comes<PanelPopupOk>()) << "the player should be told that the server doesn't know the account";
    EXPECT_EQ(UiPlayer::TextOf(*Shown<PanelPopupOk>(), "labelInfo"), Texts::Get("k_LOGIN_ALERT"));
    Shown<PanelPopupOk>()->OnButton_Center();
    (void)PlayerData::Current().m_wallet.AttemptCredit(eCurrency::Gold, 79, "won");
    UiPlayer::RunSeconds(1.5f);
}

TEST_F(AccountRun, DISABLED_HasWhatWasWonOffline)
{
    EXPECT_TRUE(QV_AsyncMultiplayer::IsInitialized()) << "the server should know the player's account";
    EXPECT_EQ(AsyncGameManager::GetUserName(), "Oak");
    EXPECT_EQ(Gold(), 4400);
}

TEST_F(AccountRun, DISABLED_TakesANameOffline)
{
    EXPECT_TRUE(AsyncGameManager::UpdateUserName("Fir"));
    XpLevels& levels = PlayerData::Current().m_XpLevels;
    while (levels.GetCurrentXpLevel() < 20) levels.AddXp(100);
    UiPlayer::RunSeconds(1.5f);
}

TEST_F(AccountRun, DISABLED_IsOfferedAnAccount)
{
    EXPECT_EQ(AsyncGameManager::GetUserName(), "Fir");
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::ALLIANCE);
    PanelBase* locked = UIManager::GetInstance()->GetMenuScreen("PanelMenuLocked");
    UiPlayer::RunSeconds(1.0f);
    UiPlayer::Click(*locked, "buttonLogin");
    EXPECT_TRUE(Comes<PanelPopupLogin>());
}

TEST_F(AccountRun, DISABLED_IsAGuest)
{
    EXPECT_TRUE(AsyncGameManager::IsGuest());
    UiPlayer::RunSeconds(1.5f);
    EXPECT_EQ(Shown<PanelPopupOk>(), nullptr) << "the guest has been told already, and shouldn't be told again";
}

TEST_F(AccountRun, DISABLED_GoesOn)
{
    EXPECT_EQ(AsyncGameManager::GetUserName(), "Oak");
    EXPECT_EQ(Gold(), 4321);
    // the profile as other players see it
    const auto seen = Popups::Open<PanelPopupPlayerProfile>(QV_AsyncMultiplayer::userName);
    EXPECT_TRUE(RunFramesUntil([&] { return seen && seen->objContent->IsSetActive(); }));
    EXPECT_EQ(UiPlayer::TextOf(*seen, "labelPlayerNameAndAllianceTag"), "Oak");
    EXPECT_FALSE(seen->objOwn->IsSetActive());

    EXPECT_TRUE(RunFramesUntil([] { return !QV_AsyncMultiplayer::IsBusy(); }));
    for (const bool isOn : {false, true}) {
        QV_ServerLayer::IsLeagueEnabled = isOn;
        QV_AsyncMultiplayer::Instance()->leagues.GetRunningLeagues({});
        EXPECT_EQ(QV_AsyncMultiplayer::IsBusy(), isOn);
    }
}

TEST_F(AccountRun, DISABLED_SignsOutAndInAgain)
{
    UIManager::SetIntroComplete(true);
    ASSERT_TRUE(RunUntilMenu(UIManager::MenuState::HOME));
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::SETTINGS);
    UiPlayer::RunSeconds(1.5f);
    const PanelMenuSettings& settings = *Scenes::FindComponent<PanelMenuSettings>();
    UiPlayer::Picture("account_settings");
    UiPlayer::Click(settings, "buttonAccount");
    ASSERT_TRUE(Comes<PanelPopupYesNo>());
    UiPlayer::RunSeconds(0.6f);
    UiPlayer::Picture("account_sign_out");
    Shown<PanelPopupYesNo>()->OnButton_Right();
    ASSERT_TRUE(RunFramesUntil([] { return AsyncGameManager::CanSignIn(); }));
    EXPECT_EQ(UiPlayer::TextOf(settings, "buttonAccount"), "Play on other devices")
        << "the account should stay the player's own after signing out";

    const auto profile = Popups::Open<PanelPopupPlayerProfile>();
    UiPlayer::RunSeconds(0.6f);
    UiPlayer::Picture("account_profile");
    UiPlayer::Click(*profile, "buttonSignIn");
    ASSERT_TRUE(Comes<PanelPopupLogin>());
    UiPlayer::RunSeconds(0.6f);
    UiPlayer::Picture("account_sign_in");
    EXPECT_FALSE(UiPlayer::IsShown(*Shown<PanelPopupLogin>(), "inputName")) << "nobody asked for another name";
    SignInInBrowser("Oak");
    EXPECT_TRUE(RunFramesUntil([] { return !AsyncGameManager::CanSignIn(); }));
}

TEST_F(AccountRun, DISABLED_SignsInOnAnEmptyDevice)
{
    EXPECT_TRUE(AsyncGameManager::IsGuest());
    EXPECT_NE(Gold(), 4321);
    PlayerPrefsManager::SetString("ProductPurchaseCount", "Bundle:1");
    OfferManager::Reset();
    EXPECT_TRUE(OfferManager::Instance().HasPurchasedProduct("Bundle"));
    RewardAnalyser::CacheRewards(eGameMode::QUEST, "Won", "", {{eItemCategory::XP, 0, 0, 5}});
    static const OfPlayer<std::string> typed;
    *typed = "the last player's phone number";
    Consent::Set(Consent::Answer::Yes);
    SignIn("Oak");
    ASSERT_TRUE(Comes<PanelPopupProfileSelect>());
    UiPlayer::Picture("account_found");
    Shown<PanelPopupProfileSelect>()->OnButton_Left();
    ASSERT_TRUE(IsAtHomeAgain());
    EXPECT_EQ(AsyncGameManager::GetUserName(), "Oak");
    EXPECT_EQ(Gold(), 4321);
    EXPECT_FALSE(OfferManager::Instance().HasPurchasedProduct("Bundle")) << "that was somebody else";
    EXPECT_FALSE(RewardAnalyser::TakeCachedReward(eGameMode::QUEST)) << "and so was this";
    EXPECT_EQ(*typed, "");
    EXPECT_EQ(Consent::Get(), Consent::Answer::No) << "the guest had agreed, but Oak hasn't";
    EXPECT_TRUE(Saves(5432));
}

TEST_F(AccountRun, DISABLED_KnowsOnlyTheName)
{
    PanelNotification::AddMessage("", "Won", "");
    AutoPlay::TogglePlayerAI(eGameMode::STORY_MODE, true);
    AllianceManager::Instance()->lastInviteTime = 1;
    QV_Login oak;
    oak.userName = "Oak";
    AsyncGameManager::GetInstance()->RestartGame(oak);
    ASSERT_TRUE(IsAtHomeAgain());
    ASSERT_NO_FATAL_FAILURE(PassTitle());
    ASSERT_TRUE(Comes<PanelPopupOk>()) << "the player should be told how to get into the account";
    UiPlayer::RunSeconds(0.6f);
    UiPlayer::Picture("account_unknown_device");
    Shown<PanelPopupOk>()->OnButton_Center();
    const auto readsOfTheOther = [] {
        return UiPlayer::TextOf(*Scenes::FindComponent<PanelNotification>(true), "labelTitle") == "Won";
    };
    EXPECT_FALSE(UiPlayer::RunUntil(readsOfTheOther, 3.0f));
    EXPECT_FALSE(AutoPlay::IsPlayerBotActive(eGameMode::STORY_MODE)) << "who came before has chosen that";
    EXPECT_EQ(AllianceManager::Instance()->lastInviteTime, 0) << "this player hasn't seen any invitation";
    EXPECT_TRUE(AsyncGameManager::IsGuest());
    EXPECT_NE(Gold(), 4321);
}

TEST_F(AccountRun, DISABLED_LeavesTheDeviceToAnotherGuest)
{
    XpLevels& levels = PlayerData::Current().m_XpLevels;
    while (levels.GetCurrentXpLevel() < 20) levels.AddXp(100);
    EXPECT_TRUE(AsyncGameManager::GetInstance()->RestartGame({}));
    ASSERT_TRUE(IsAtHomeAgain());
    EXPECT_EQ(PlayerData::Current().m_XpLevels.GetCurrentXpLevel(), 1);
    EXPECT_TRUE(GameManager::Manager<PlayerSaveData>()->FindLost().IsNull())
        << "the guest shouldn't be offered the former player's save";

    UIManager::SetIntroComplete(true);
    ASSERT_TRUE(RunUntilMenu(UIManager::MenuState::HOME));
    SignIn("Fir");
    ASSERT_TRUE(Comes<PanelPopupYesNo>());
    EXPECT_EQ(UiPlayer::TextOf(*Shown<PanelPopupYesNo>(), "labelInfo"),
              Texts::Format("k_POP_PROF_EXISTS_MSG", "Guest (Level 20)"))
        << "both are guests";
    Shown<PanelPopupYesNo>()->OnButton_Right();
    ASSERT_TRUE(IsAtHomeAgain());
    EXPECT_EQ(PlayerData::Current().m_XpLevels.GetCurrentXpLevel(), 20);
}

/// A guest is about to leave the device, but closes the game while it restarts for this. The guest's save must still be
/// there.
TEST_F(AccountRun, DISABLED_StaysAfterAll)
{
    EXPECT_TRUE(AsyncGameManager::GetInstance()->RestartGame({}));
    EXPECT_NE(Storage::List("players").size(), 0u);
}

TEST_F(AccountRun, DISABLED_IsNobodyElse)
{
    ASSERT_TRUE(SignUp("Oak"));
    SignIn("Oak");
    EXPECT_TRUE(RunFramesUntil([] { return !AsyncGameManager::CanSignIn(); }))
        << "the browser should ask who the player is, and the game should be signed in";
}

/// Ends the game at the worst moment while the player leaves the device: the server has done its part, but the disk
/// hasn't stored anything about it. The next start must find the account again.
TEST_F(AccountRun, DISABLED_EndsWhileLeavingTheDevice)
{
    QV_AsyncMultiplayer::Instance()->UpdateDeviceID({}, QV_AsyncMultiplayer::userName, {});
    ASSERT_TRUE(RunFramesUntil([] { return !QV_AsyncMultiplayer::IsBusy(); }));
    ASSERT_TRUE(KeptFiles::Finish());
    QV_AsyncMultiplayer::ResetCache();
    _exit(0);
}

TEST_F(AccountRun, DISABLED_IsElmTheSister)
{
    ASSERT_TRUE(SignUp("Elm"));
    SignIn("Elm");
    EXPECT_TRUE(RunFramesUntil([] { return !AsyncGameManager::CanSignIn(); }));
}

static void SignOut()
{
    QV_AsyncMultiplayer::Instance()->DeLinkSocialAccount(QV_Login_Type::Facebook, {});
    EXPECT_TRUE(RunFramesUntil([] { return AsyncGameManager::CanSignIn(); }));
}

TEST_F(AccountRun, DISABLED_LendsTheDeviceToElm)
{
    TrainingProgressStore::MarkCompleted("guard");
    Texts::SetLanguage("German");
    (void)PlayerData::Current().m_wallet.AttemptCredit(eCurrency::Gold, 79, "won just now");
    ASSERT_TRUE(Storage::Write("players", "in the way"));
    EXPECT_FALSE(AsyncGameManager::GetInstance()->RestartGame({}))
        << "the game shouldn't start anew for somebody else, since the player's save would be lost";
    EXPECT_EQ(AsyncGameManager::GetUserName(), "Oak");
    ASSERT_TRUE(Comes<PanelPopupOk>());
    while (PopupManager::GetInstance()->GetPopupActive()) PopupManager::GetInstance()->DeactivatePopup();
    ASSERT_TRUE(Storage::Delete("players"));
    SignOut();
    SignIn("Elm");
    ASSERT_TRUE(Comes<PanelPopupProfileSelect>());
    QV_AsyncMultiplayer::Instance()->UpdateProfile({{"first_name", "Olaf"}},
                                                   {}); // the server answers this change only after the choice below
    Shown<PanelPopupProfileSelect>()->OnButton_Left();
    ASSERT_TRUE(IsAtHomeAgain());
    EXPECT_EQ(AsyncGameManager::GetUserName(), "Elm");
    EXPECT_FALSE(TrainingProgressStore::IsCompleted("guard")) << "she has yet to do it";
    EXPECT_EQ(Texts::Language(), "German") << "that is the device's";
    Texts::SetLanguage("English");
}

/// Elm has played on Oak's device for an evening, and signs out there.
TEST_F(AccountRun, DISABLED_IsLeftByElm)
{
    ASSERT_EQ(AsyncGameManager::GetUserName(), "Elm");
    ASSERT_TRUE(Saves(7000));
    UIManager::SetIntroComplete(true);
    ASSERT_TRUE(RunUntilMenu(UIManager::MenuState::HOME));
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::SETTINGS);
    UiPlayer::RunSeconds(1.5f);
    UiPlayer::Click(*Scenes::FindComponent<PanelMenuSettings>(), "buttonAccount");
    ASSERT_TRUE(Comes<PanelPopupYesNo>());
    UiPlayer::RunSeconds(0.6f);
    UiPlayer::Picture("account_guest_leaves");
    EXPECT_EQ(UiPlayer::TextOf(*Shown<PanelPopupYesNo>(), "labelInfo"), Texts::Format("k_POP_PROF_EXISTS_MSG", "Oak"));
    Shown<PanelPopupYesNo>()->OnButton_Right();
    ASSERT_TRUE(IsAtHomeAgain());
    EXPECT_EQ(AsyncGameManager::GetUserName(), "Oak");
}

/// The player signed out from the social network, but the device still has the player's game.
TEST_F(AccountRun, DISABLED_ComesBackToTheDevice)
{
    SignOut();
    SignIn("Oak");
    ASSERT_TRUE(Comes<PanelPopupYesNo>());
    UiPlayer::RunSeconds(0.6f);
    UiPlayer::Picture("account_played_here");
    EXPECT_EQ(UiPlayer::TextOf(*Shown<PanelPopupYesNo>(), "labelInfo"), Texts::Format("k_POP_PROF_EXISTS_MSG", "Oak"));
    Shown<PanelPopupYesNo>()->OnButton_Right();
    EXPECT_FALSE(AsyncGameManager::GetInstance()->RestartGame({}))
        << "the game is starting anew for the player already";
    ASSERT_TRUE(IsAtHomeAgain());
    EXPECT_EQ(AsyncGameManager::GetUserName(), "Oak");
    EXPECT_EQ(Gold(), 4400);
    EXPECT_TRUE(TrainingProgressStore::IsCompleted("guard"));
    EXPECT_TRUE(RunFramesUntil([] { return !AsyncGameManager::CanSignIn(); }))
        << "the game should be signed in, so that the player's other devices find the account again";
}

TEST_F(AccountRun, DISABLED_IsSignedOutAndSold)
{
    ASSERT_TRUE(Saves(4321));
    SignOut();
}

static bool IsAskedToContinueAs(const std::string& name)
{
    return RunFramesUntil([&] {
        const Ref<PanelPopupYesNo> question = PopupManager::GetInstance()->GetPopup<PanelPopupYesNo>();
        return question && UiPlayer::TextOf(*question, "labelInfo") == Texts::Format("k_POP_PROFILE_EXISTS_L", name);
    });
}

/// Elm, a sister with a game of her own, signs in with Oak's account of the social network. The game must ask her
/// whether to continue as Oak. She says no, and signs out before her device is sold, too.
TEST_F(AccountRun, DISABLED_IsElmsAndSoldToo)
{
    ASSERT_TRUE(SignUp("Elm"));
    SignIn("Oak");
    ASSERT_TRUE(IsAskedToContinueAs("Oak"));
    Shown<PanelPopupYesNo>()->OnButton_Left();
    ASSERT_TRUE(RunFramesUntil([] { return !AsyncGameManager::CanSignIn(); }));
    SignOut();
}

/// Signs in with the social network on a new device, after the devices of Oak and Elm were sold. Both have used this
/// account of the network, so the game must offer to continue as either of them, and then continue as the one who is
/// chosen.
TEST_F(AccountRun, DISABLED_TakesThePlaceOfASoldOne)
{
    SignIn("Oak");
    ASSERT_TRUE(IsAskedToContinueAs("Elm"));
    Shown<PanelPopupYesNo>()->OnButton_Left();
    ASSERT_TRUE(IsAskedToContinueAs("Oak"));
    UiPlayer::RunSeconds(0.6f);
    UiPlayer::Picture("account_signed_out");
    Shown<PanelPopupYesNo>()->OnButton_Right();
    ASSERT_TRUE(IsAtHomeAgain());
    EXPECT_EQ(AsyncGameManager::GetUserName(), "Oak");
    EXPECT_EQ(Gold(), 4321);
    EXPECT_TRUE(RunFramesUntil([] { return !AsyncGameManager::CanSignIn(); }))
        << "the game should be signed in, so that the player's next device finds the account, too";
}

/// The servers have lost the accounts of Oak and of another player of this device. When Oak signs in, the game must
/// find Oak's save on the device and continue with it.
TEST_F(AccountRun, DISABLED_ComesBackWithoutAnAccount)
{
    ASSERT_TRUE(Comes<PanelPopupOk>()) << "she is told";
    Shown<PanelPopupOk>()->OnButton_Center();
    SignIn("Oak");
    ASSERT_TRUE(Comes<PanelPopupYesNo>());
    EXPECT_EQ(UiPlayer::TextOf(*Shown<PanelPopupYesNo>(), "labelInfo"), Texts::Format("k_POP_PROF_EXISTS_MSG", "Oak"));
    Shown<PanelPopupYesNo>()->OnButton_Right();
    ASSERT_TRUE(IsAtHomeAgain());
    EXPECT_EQ(Gold(), 4400);
}

/// Whether the game offers a new player to begin a game of their own, while Oak's game stays on this device.
static bool IsOfferedOwnGame()
{
    return RunFramesUntil([] {
        const Ref<PanelPopupYesNo> question = PopupManager::GetInstance()->GetPopup<PanelPopupYesNo>();
        return question && UiPlayer::TextOf(*question, "labelInfo") == Texts::Format("k_POP_PROFILE_OWN_GAME", "Oak");
    });
}

/// A friend tries to sign in with another account on this device.
TEST_F(AccountRun, DISABLED_StaysOaksThoughAFriendSignsIn)
{
    SignOut();
    SignIn("Ash");
    ASSERT_TRUE(Comes<PanelPopupYesNo>());
    EXPECT_EQ(UiPlayer::TextOf(*Shown<PanelPopupYesNo>(), "labelInfo"), Texts::Format("k_POP_PROF_EXISTS_MSG", "Oak"));
    Shown<PanelPopupYesNo>()->OnButton_Left();
    ASSERT_TRUE(IsOfferedOwnGame());
    Shown<PanelPopupYesNo>()->OnButton_Left();
    EXPECT_FALSE(RunFramesUntil([] { return !AsyncGameManager::CanSignIn(); }, 1.0));
}

/// A brother who has no account yet signs in on this device and begins a game of his own. The owner of the device comes
/// back afterwards.
TEST_F(AccountRun, DISABLED_SharesTheDeviceWithANewPlayer)
{
    SignOut();
    SignIn("Ash");
    ASSERT_TRUE(Comes<PanelPopupYesNo>());
    Shown<PanelPopupYesNo>()->OnButton_Left();
    ASSERT_TRUE(IsOfferedOwnGame());
    UiPlayer::Picture("account_own_game");
    Shown<PanelPopupYesNo>()->OnButton_Right();
    ASSERT_TRUE(IsAtHomeAgain());
    EXPECT_TRUE(AsyncGameManager::IsGuest());
    EXPECT_NE(Gold(), 4400);
    UIManager::SetIntroComplete(true);
    ASSERT_TRUE(RunUntilMenu(UIManager::MenuState::HOME));
    ASSERT_TRUE(SignUp("Ash"));
    ASSERT_TRUE(Saves(77));
    UIManager::SetIntroComplete(true);
    ASSERT_TRUE(RunUntilMenu(UIManager::MenuState::HOME));

    SignIn("Oak");
    ASSERT_TRUE(Comes<PanelPopupYesNo>());
    EXPECT_EQ(UiPlayer::TextOf(*Shown<PanelPopupYesNo>(), "labelInfo"), Texts::Format("k_POP_PROF_EXISTS_MSG", "Oak"));
    Shown<PanelPopupYesNo>()->OnButton_Right();
    ASSERT_TRUE(IsAtHomeAgain());
    EXPECT_EQ(AsyncGameManager::GetUserName(), "Oak");
    EXPECT_EQ(Gold(), 4400);
}

/// Ash presses the wrong button when the game asks who plays, and finds himself in his sister's game.
TEST_F(AccountRun, DISABLED_IsTakenForTheSister)
{
    const auto isAskedFor = [](const char* name) {
        return RunFramesUntil([&] {
            const Ref<PanelPopupYesNo> question = PopupManager::GetInstance()->GetPopup<PanelPopupYesNo>();
            return question && UiPlayer::TextOf(*question, "labelInfo") == Texts::Format("k_POP_PROF_EXISTS_MSG", name);
        });
    };
    const auto passesTitle = [] {
        UIManager::SetIntroComplete(true);
        return RunUntilMenu(UIManager::MenuState::HOME);
    };
    const auto comesHome = [&] { return IsAtHomeAgain() && passesTitle(); };
    ASSERT_TRUE(SignUp("Annika") && passesTitle());
    EXPECT_TRUE(AsyncGameManager::GetInstance()->RestartGame({}));
    ASSERT_TRUE(comesHome());
    ASSERT_TRUE(SignUp("Ash") && passesTitle());

    SignIn("Ash Miller");
    ASSERT_TRUE(isAskedFor("Annika"));
    Shown<PanelPopupYesNo>()->OnButton_Right();
    ASSERT_TRUE(comesHome());
    ASSERT_TRUE(RunFramesUntil([] { return !AsyncGameManager::CanSignIn(); }));
    EXPECT_EQ(AsyncGameManager::GetUserName(), "Annika");

    SignOut();
    SignIn("Ash Miller");
    ASSERT_TRUE(isAskedFor("Annika"));
    Shown<PanelPopupYesNo>()->OnButton_Left();
    ASSERT_TRUE(isAskedFor("Ash"));
    Shown<PanelPopupYesNo>()->OnButton_Right();
    ASSERT_TRUE(comesHome());
    ASSERT_TRUE(RunFramesUntil([] { return !AsyncGameManager::CanSignIn(); }));
    EXPECT_EQ(AsyncGameManager::GetUserName(), "Ash");

    SignOut();
    SignIn("Annika Miller");
    ASSERT_TRUE(isAskedFor("Annika"));
    Shown<PanelPopupYesNo>()->OnButton_Right();
    ASSERT_TRUE(comesHome());
    EXPECT_EQ(AsyncGameManager::GetUserName(), "Annika");
}

TEST_F(AccountRun, DISABLED_TakesWhatAnotherDeviceHasSaved) { EXPECT_EQ(Gold(), 5432); }

static constexpr const char* newPassword = "a longer secret";

/// The player has chosen a new password on another device, perhaps since somebody else knew the old one.
TEST_F(AccountRun, DISABLED_IsSignedOutAmidTheGame)
{
    const auto isTold = [](const char* where) {
        EXPECT_TRUE(Comes<PanelPopupOk>()) << where;
        if (!Shown<PanelPopupOk>()) return false;
        EXPECT_EQ(UiPlayer::TextOf(*Shown<PanelPopupOk>(), "labelInfo"), Texts::Get("k_POP_LOGIN_NEW_PASSWORD"))
            << where;
        UiPlayer::Picture("account_new_password");
        Shown<PanelPopupOk>()->OnButton_Center();
        return true;
    };
    UIManager::SetIntroComplete(true);
    ASSERT_TRUE(RunUntilMenu(UIManager::MenuState::HOME) && Saves(6000));
    (void)RunFramesUntil([] { return !Saves(6100); }, 60.0);
    ASSERT_TRUE(isTold("amid the game"));
    ASSERT_TRUE(IsAtHomeAgain());
    EXPECT_EQ(Gold(), 6100) << "the progress should stay on the device";
    UIManager::SetIntroComplete(true);
    ASSERT_TRUE(RunUntilMenu(UIManager::MenuState::HOME));
    ASSERT_TRUE(isTold("at home"));
    (void)PlayerData::Current().m_wallet.AttemptCredit(eCurrency::Gold, 100, "won since");
    GameManager::Manager<PlayerSaveData>()->SetDirty(PlayerSaveData::eSave::ALL, true, false);
    SignIn("Ash"); // somebody who is new
    ASSERT_TRUE(Comes<PanelPopupYesNo>());
    EXPECT_EQ(UiPlayer::TextOf(*Shown<PanelPopupYesNo>(), "labelInfo"), Texts::Format("k_POP_PROF_EXISTS_MSG", "Oak"));
    Shown<PanelPopupYesNo>()->OnButton_Left();
    ASSERT_TRUE(IsOfferedOwnGame());
    Shown<PanelPopupYesNo>()->OnButton_Left();
    ASSERT_TRUE(RunFramesUntil([] { return !Shown<PanelPopupYesNo>() && Shown<PanelPopupLogin>(); }));
    UiPlayer::RunSeconds(1.0f);
    UiPlayer::Click(*Shown<PanelPopupLogin>(), "buttonSignIn");
    SignInInBrowser("Oak", newPassword);
    ASSERT_TRUE(IsAtHomeAgain());
    EXPECT_EQ(AsyncGameManager::GetUserName(), "Oak");
    EXPECT_EQ(Gold(), 6200) << "the progress here is still hers";
}

static bool ReadsOfTheOtherDevice()
{
    return RunFramesUntil(
        [] {
            // the player comes back to the device
            if (!QV_AsyncMultiplayer::IsBusy()) AsyncGameManager::GetInstance()->OnPause(false);
            return PopupManager::GetInstance()->GetPopup<PanelPopupOk>() != nullptr;
        },
        60.0);
}

TEST_F(AccountRun, DISABLED_NoticesTheOtherDevice)
{
    ASSERT_TRUE(Saves(6000));
    ASSERT_TRUE(ReadsOfTheOtherDevice());
    UiPlayer::RunSeconds(0.6f);
    UiPlayer::Picture("account_changed");
    Shown<PanelPopupOk>()->OnButton_Center();
    ASSERT_TRUE(IsAtHomeAgain());
    EXPECT_EQ(Gold(), 7000);
}

/// Lets the daily case fill, which happens by itself but counts as progress.
static void FillDailyCase()
{
    constexpr int64_t day = 24 * 60 * 60;
    const double before = GameManager::m_instance->m_fOverAllGameProgressionCount;
    PlayerData::Current().m_inventory->m_ItemsInventory.m_LootCases.ShortenTimedGacha(GachaType::DAILY, day);
    EXPECT_GT(GameManager::m_instance->m_fOverAllGameProgressionCount, before);
}

/// The game stood open on one device while the player used the other. It must ask at once which save to keep: after
/// another match here, one device's progress would be lost.
TEST_F(AccountRun, DISABLED_SitsDownAtItAgain)
{
    auto& hand = Input::Add<Mouse>();
    UIManager::SetIntroComplete(true);
    ASSERT_TRUE(RunUntilMenu(UIManager::MenuState::HOME) && Saves(6000));
    FillDailyCase();
    const auto isTold = [] { return Shown<PanelPopupOk>() != nullptr; };
    for (float i = 0.0f; i < 20.0f && !isTold(); ++i) {
        UiPlayer::RunSeconds(61.0f);
        hand.MoveTo({5.0f + i, 5.0f});
        (void)RunFramesUntil(isTold, 1.0);
    }
    ASSERT_TRUE(isTold());
    // the game may change the player's data by itself when the player comes back to it
    PlayerSaveData::MarkDirty(PlayerSaveData::eSave::MY_PLAYER);
    UiPlayer::RunFrames(2);
    Shown<PanelPopupOk>()->OnButton_Center();
    ASSERT_TRUE(IsAtHomeAgain());
    EXPECT_EQ(Gold(), 7000);
}

/// The player has won on both devices, and the server hasn't heard yet of what was won here. So the player must be
/// asked which save to keep.
TEST_F(AccountRun, DISABLED_IsAskedAfterWinningOnBoth)
{
    ASSERT_TRUE(Saves(6000));
    PlayerData::Current().m_XpLevels.AddXp(10);
    GameManager::Manager<PlayerSaveData>()->SetDirty(PlayerSaveData::eSave::ALL, true, false);
    EXPECT_FALSE(RunFramesUntil(
                     [] {
                         if (!QV_AsyncMultiplayer::IsBusy()) AsyncGameManager::GetInstance()->OnPause(false);
                         return Shown<PanelPopupOk>() != nullptr || Shown<PanelPopupYesNo>() != nullptr;
                     },
                     60.0) &&
                 Shown<PanelPopupOk>())
        << "a notice would promise what has yet to be chosen";
    ASSERT_TRUE(Comes<PanelPopupYesNo>());
    EXPECT_EQ(Gold(), 6000);
    Shown<PanelPopupYesNo>()->OnButton_Left();
    ASSERT_TRUE(IsAtHomeAgain());
    EXPECT_EQ(Gold(), 7000);
}

/// While this device's save is packed for the server, the game hears that another device has saved. It must compare
/// both before it sends anything.
TEST_F(AccountRun, DISABLED_ComparesBeforeItSends)
{
    using Backend = QV_AsyncMultiplayer;
    ASSERT_TRUE(Saves(6000));
    bool isPacked = false, hasHeard = false, hasCompared = false, isSent = false;
    const Connection hears[] = {Backend::OnUserSaveDataModified.Connect([&](bool, const auto&) { isPacked = true; }),
                                Loop::BeforeDraw().Connect([&] {
                                    if (isPacked && !std::exchange(hasHeard, true))
                                        Backend::OnUserSaveDataModified(true, {});
                                }),
                                PlayerSaveData::OnServerCopyIsOlder.Connect([&] { hasCompared = true; }),
                                Backend::OnUpdatePlayerSavedDataSuccessEvent.Connect([&](const auto&...) {
                                    EXPECT_TRUE(hasCompared) << "it may have replaced what the player has won there";
                                    isSent = true;
                                })};
    (void)Saves(6500);
    EXPECT_TRUE(RunFramesUntil([&] { return hasCompared; }));
    EXPECT_TRUE(isSent || Saves(6600));
    EXPECT_TRUE(isSent);
}

/// The player has won much here, and then begins anew on another device. The game must ask which save to keep.
TEST_F(AccountRun, DISABLED_IsAskedWhichSave)
{
    ASSERT_TRUE(Saves(6000));
    ASSERT_TRUE(ReadsOfTheOtherDevice());
    PlayerData::Current().m_XpLevels.m_CurrentXpLevel = 20;
    GameManager::Manager<PlayerSaveData>()->SetDirty(PlayerSaveData::eSave::ALL, true, false);
    Shown<PanelPopupOk>()->OnButton_Center();
    ASSERT_TRUE(Comes<PanelPopupYesNo>()) << "the notice hides the question";
    UiPlayer::RunSeconds(0.6f);
    UiPlayer::Picture("account_two_saves");
    Shown<PanelPopupYesNo>()->OnButton_Right();
    UiPlayer::RunSeconds(0.6f);
    EXPECT_FALSE(PopupManager::GetInstance()->GetPopupActive())
        << "the player has answered, and shouldn't be asked again";
    EXPECT_EQ(Gold(), 6000);
}

/// The other device goes on playing while this one shows a notice about its save.
class OtherPlaysOnRun : public AccountRun
{
protected:
    /// Once the player has answered, the game must continue with the newest save, and not ask again.
    static void Answers(const std::function<void()>& press)
    {
        ASSERT_TRUE(Files::Write(Storage::PathOf("asked"), ""));
        ASSERT_TRUE(RunFramesUntil([] { return Files::Exists(Storage::PathOf("later")); }, 60.0));
        press();
        ASSERT_TRUE(IsAtHomeAgain());
        EXPECT_EQ(Gold(), 8000);
        EXPECT_FALSE(PopupManager::GetInstance()->GetPopup<PanelPopupYesNo>()) << "the player was asked already";
    }
};

TEST_F(OtherPlaysOnRun, DISABLED_Agrees)
{
    ASSERT_TRUE(Saves(6000));
    ASSERT_TRUE(ReadsOfTheOtherDevice());
    Answers([] { Shown<PanelPopupOk>()->OnButton_Center(); });
}

TEST_F(OtherPlaysOnRun, DISABLED_Chooses)
{
    ASSERT_TRUE(Saves(6000));
    ASSERT_TRUE(ReadsOfTheOtherDevice());
    PlayerData::Current().m_XpLevels.m_CurrentXpLevel = 20;
    GameManager::Manager<PlayerSaveData>()->SetDirty(PlayerSaveData::eSave::ALL, true, false);
    Shown<PanelPopupOk>()->OnButton_Center();
    ASSERT_TRUE(Comes<PanelPopupYesNo>());
    Answers([] { Shown<PanelPopupYesNo>()->OnButton_Left(); });
}
TEST_F(AccountRun, DISABLED_PlaysOn) { EXPECT_TRUE(Saves(8000)); }

TEST_F(AccountRun, DISABLED_EndsAtThatNotice)
{
    ASSERT_TRUE(Saves(6000));
    ASSERT_TRUE(ReadsOfTheOtherDevice());
    (void)RunFramesUntil([] { return false; }, 2.2); // waits, so that this device's save is later than the other one's
    GameManager::Manager<PlayerSaveData>()->SetDirty(PlayerSaveData::eSave::ALL, true, false);
}
TEST_F(AccountRun, DISABLED_HasTheOtherDevicesProgress) { EXPECT_EQ(Gold(), 7000); }

TEST_F(UntouchedRun, DISABLED_EndsAtThatNotice)
{
    ASSERT_TRUE(Saves(6000));
    FillDailyCase();
    EXPECT_TRUE(ReadsOfTheOtherDevice());
}
TEST_F(UntouchedRun, DISABLED_HasTheOtherDevicesProgress) { EXPECT_EQ(Gold(), 7000); }

/// A device is left alone over night, and the game notes the new day. That must not count as progress, or every other
/// device would report that this one is further on.
TEST_F(AccountRun, DISABLED_LiesOnTheTableOverNight)
{
    auto& hand = Input::Add<Mouse>();
    UIManager::SetIntroComplete(true);
    ASSERT_TRUE(RunUntilMenu(UIManager::MenuState::HOME));
    GameManager::m_instance->UpdateProgression(eItemCategory::CHARACTERS, 1, 1.0f);
    ASSERT_TRUE(Saves(6000));
    GameVariables::Instance().Calculation.save_data_refresh_time_sec = 0;
    PlayerSaveData& save = *GameManager::Manager<PlayerSaveData>();
    int sent = 0;
    const Connection hears =
        QV_AsyncMultiplayer::OnUpdatePlayerSavedDataSuccessEvent.Connect([&](const auto&...) { ++sent; });
    const double played = SyncInfo::In(save.Data()).timeStampSec;
    const std::string days = save.Data()["dailyQuestData"].Write();
    SetClockAhead([] { return TimeSpan::FromHours(24).TotalSeconds(); });
    FillDailyCase();
    EXPECT_TRUE(RunFramesUntil([&] { return save.Data()["dailyQuestData"].Write() != days; }));
    (void)RunFramesUntil([&] { return sent > 0; }, 1.5);
    EXPECT_EQ(SyncInfo::In(save.Data()).timeStampSec, played)
        << "the save shouldn't seem newer than what the player has played elsewhere";
    EXPECT_EQ(sent, 0);

    hand.MoveTo({5.0f, 5.0f});
    UiPlayer::RunFrames(2);
    PlayerSaveData::MarkDirty(PlayerSaveData::eSave::MY_PLAYER);
    EXPECT_TRUE(RunFramesUntil([&] { return sent > 0; }));
}

TEST_F(AccountRun, DISABLED_PlaysMeanwhile) { EXPECT_TRUE(Saves(7000)); }

/// The player's profile at the servers is further on than the save, because an earlier save was restored, or the last
/// one never arrived. The game must not ask about it.
TEST_F(AccountRun, DISABLED_IsAskedNothingThoughTheProfileIsFurther)
{
    using Backend = QV_AsyncMultiplayer;
    XpLevels& levels = PlayerData::Current().m_XpLevels;
    levels.AddXp(10);
    ASSERT_TRUE(Saves(6000));
    const auto& profile = Backend::Instance()->player->profileScores;
    ASSERT_TRUE(RunFramesUntil([&] { return profile->xp == levels.m_CurrentTotalXp; })) << "else it may come later";
    const int level = levels.m_CurrentXpLevel, before = level + 10;
    levels.m_CurrentXpLevel = before;
    Backend::OnPlayerLeftClanEvent("", "", ""); // makes the game send the profile
    ASSERT_TRUE(RunFramesUntil([&] { return profile->level == before; }));
    levels.m_CurrentXpLevel = level;
    levels.AddXp(10);
    GameManager::Manager<PlayerSaveData>()->SetDirty(PlayerSaveData::eSave::ALL, true, true);
    EXPECT_FALSE(RunFramesUntil([] { return Shown<PanelPopupOk>(); }, 2.0)) << "the game would begin anew for ever";
}

/// If the clocks of the device and the server differ, the game must show the player both times, since either clock may
/// be wrong.
TEST_F(AccountRun, DISABLED_ReadsWhatBothClocksSay)
{
    const DateTime there = DateTime::Now(), here = there + TimeSpan::FromMinutes(90);
    DateTime::SetClock([=] { return here.ToUtc(); });
    QV_AsyncMultiplayer::Instance()->GetCurrentTime({});
    ASSERT_TRUE(Comes<PanelPopupOk>());
    const std::string told = UiPlayer::TextOf(*Shown<PanelPopupOk>(), "labelInfo");
    EXPECT_THAT(told, testing::HasSubstr(here.ToText("HH:mm, ")));
    EXPECT_THAT(told, testing::HasSubstr(there.ToText("yyyy/MM/dd HH:")));
    DateTime::SetClock({});
    UiPlayer::RunSeconds(1.0f);
    UiPlayer::Picture("two_clocks");
    Shown<PanelPopupOk>()->OnButton_Center();
    EXPECT_FALSE(RunFramesUntil([] { return Shown<PanelPopupOk>() != nullptr; }, 2.0)) << "they agree now";
}

TEST_F(AccountRun, DISABLED_TakesTheNameElm)
{
    ASSERT_TRUE(AsyncGameManager::UpdateUserName("Elm"));
    EXPECT_TRUE(RunFramesUntil([] { return AsyncGameManager::GetUserName() == "Elm"; }));
}

TEST_F(AccountRun, DISABLED_IsElm)
{
    EXPECT_EQ(AsyncGameManager::GetUserName(), "Elm");
    EXPECT_EQ(Gold(), 7000);
}

/// The player earns a hundred gold. However often the connection to the server breaks, the save reaches the server in
/// the end.
TEST_F(AccountRun, DISABLED_EarnsAHundred)
{
    // waits, since saves are told apart by the second in which they were written
    (void)RunFramesUntil([] { return false; }, 1.1);
    const int64_t then = Gold() + 100;
    bool isSaved = false;
    for (int tries = 0; tries < 10 && !isSaved; ++tries) isSaved = Saves(then);
    EXPECT_TRUE(isSaved);
    EXPECT_TRUE(RunFramesUntil([] { return !QV_AsyncMultiplayer::IsBusy(); }, 60.0));
    EXPECT_EQ(Gold(), then);
}

TEST_F(BrokenStartRun, DISABLED_WaitsForTheServer)
{
    ASSERT_TRUE(RunFramesUntil([] { return Shown<PanelPopupOk>() != nullptr; }, 60.0));
    EXPECT_EQ(UiPlayer::TextOf(*Shown<PanelPopupOk>(), "labelTitle"), Texts::Get("k_POP_NETWORK_MAIT_TITLE"));
    EXPECT_EQ(UiPlayer::TextOf(*Shown<PanelPopupOk>(), "labelInfo"), Texts::Get("k_POP_MAINTENANCE"));
    Shown<PanelPopupOk>()->OnButton_Center();
    ASSERT_TRUE(RunUntilMenu(UIManager::MenuState::INTRO_TOUCH));
    EXPECT_EQ(Gold(), 4321);
    bool hasAnswer = false;
    const Connection hears = QV_AsyncMultiplayer::OnGetProfileFailureEvent.Connect(
        [&](int, const std::string& name, const std::string&) { hasAnswer = name == "E_PROFILE_LOCKED"; });
    QV_AsyncMultiplayer::Instance()->GetProfile("Ash", {});
    EXPECT_TRUE(RunFramesUntil([&] { return hasAnswer; }));
    EXPECT_EQ(Shown<PanelPopupOk>(), nullptr) << "somebody else's account is locked";
}

/// The server knows this device and offers the player's account. The player presses the wrong button first, and must be
/// asked again.
TEST_F(BrokenStartRun, DISABLED_IsKnownByTheDevice)
{
    Consent::Set(Consent::Answer::No);
    for (const char* button : {"buttonLeft", "buttonLeft", "buttonRightPositive"}) {
        ASSERT_TRUE(RunFramesUntil([] { return Shown<PanelPopupYesNo>() != nullptr; }, 60.0));
        UiPlayer::RunSeconds(1.0f);
        UiPlayer::Picture("account_known_device");
        UiPlayer::Click(*Shown<PanelPopupYesNo>(), button);
    }
    ASSERT_TRUE(RunUntilMenu(UIManager::MenuState::INTRO_TOUCH));
    EXPECT_EQ(AsyncGameManager::GetUserName(), "Oak");
    EXPECT_EQ(Gold(), 4321);
}

TEST_F(BrokenStartRun, DISABLED_TriesAgainBeforeTheGameNotices) { TriesAgain(Loop::HandOver()); }
TEST_F(BrokenStartRun, DISABLED_TriesAgainAfterItsFrame) { TriesAgain(Loop::BeforeDraw()); }

TEST_F(BrokenStartRun, DISABLED_ClosesTheGameAtTheTitle)
{
    EXPECT_TRUE(RunUntilMenu(UIManager::MenuState::INTRO_TOUCH));
    Loop::Quit();
    UiPlayer::RunFrames();
}

TEST_F(AccountRun, DISABLED_SavesInVain)
{
    Input::Add<Mouse>();
    EXPECT_FALSE(Saves(8000));
    EXPECT_TRUE(GameManager::Manager<PlayerSaveData>()->IsFailedSaving);
    ServerClock::now += 3600.0; // an hour without any input
    (void)RunFramesUntil([] { return false; }, 1.0);
    EXPECT_EQ(Shown<PanelPopupOk>(), nullptr) << "nobody knows that another device has played";
}

TEST_F(AccountRun, DISABLED_WantsAnothersName)
{
    std::string told;
    const Connection listening =
        AsyncGameManager::OnLoginMessage.Connect([&](const std::string& text) { told = text; });
    ASSERT_TRUE(AsyncGameManager::UpdateUserName("Elm"));
    EXPECT_TRUE(RunFramesUntil([&] { return !told.empty(); }));
    EXPECT_EQ(AsyncGameManager::GetUserName(), "Oak");
    EXPECT_TRUE(Saves(4400));
    EXPECT_TRUE(RunFramesUntil([] { return !QV_AsyncMultiplayer::IsBusy(); }));
}

TEST_F(AccountRun, DISABLED_GetsNoAnswer)
{
    Ref<PanelPopupLogin> login = Popups::Open<PanelPopupLogin>();
    login->inputName->SetValue("Willow");
    login->OnButton_Create();
    EXPECT_FALSE(login->buttonCreate->Get<Button>()->IsEnabled());
    EXPECT_TRUE(RunFramesUntil([&] { return login->buttonCreate->Get<Button>()->IsEnabled(); }))
        << "the player can't go on, because the button stays grey";
}

TEST_F(AccountRun, DISABLED_GivesUpInTheBrowser)
{
    std::string told;
    const Connection listening =
        AsyncGameManager::OnLoginMessage.Connect([&](const std::string& text) { told = text; });
    AsyncGameManager::GetInstance()->SignIn();
    ASSERT_TRUE(RunFramesUntil([] { return Browser::LastAddress().starts_with("http"); }));
    const std::string asked = Browser::LastAddress();
    const auto value = [&](const std::string& name) {
        const size_t begin = asked.find(name + '=') + name.size() + 1;
        return Encoding::FromUrl(asked.substr(begin, asked.find('&', begin) - begin));
    };
    const std::string back = value("redirect_uri");
    const int port = Text::ToInt(Text::Split(back, ":").back().substr(0, 5)).value_or(0);
    // browsers open a connection in advance
    const auto ahead = TcpConnection::Connect("127.0.0.1", static_cast<uint16_t>(port));
    ASSERT_TRUE(RunFramesUntil([&] { return ahead->IsOpen(); }));
    auto browser = WebRequest::Get(back + "?error=access_denied&state=" + value("state")).Send();
    EXPECT_TRUE(RunFramesUntil([&] { return !told.empty(); }));
    EXPECT_EQ(told, Texts::Get("k_POP_LOGIN_FB_F"));
}

TEST_F(AccountRun, DISABLED_HasNoBrowser)
{
    // Can't be tested without OpenGL: the game then opens no pages, and never misses a browser.
    if (!Window::Open({.screenshotPath = "off screen", .width = 64, .height = 64})) return;
    setenv("PATH", GameProcess::DataFolder().c_str(), 1);
    const auto [told] = Told(AsyncGameManager::OnLoginMessage, [] { AsyncGameManager::GetInstance()->SignIn(); });
    EXPECT_EQ(told, Texts::Get("k_POP_LOGIN_NO_BROWSER"));
    EXPECT_TRUE(Clipboard::Text().starts_with("http"));
    EXPECT_EQ(Clipboard::Text(), Browser::LastAddress());
}

TEST_F(AccountRun, DISABLED_TriesItsNameAgain)
{
    std::string told;
    const Connection listening =
        AsyncGameManager::OnLoginMessage.Connect([&](const std::string& text) { told = text; });
    // until this device has saved what it wants to save after the start
    (void)RunFramesUntil([] { return false; }, 1.5);
    AsyncGameManager::UpdateUserName("Oak");
    ASSERT_TRUE(RunFramesUntil([&] { return !told.empty() || Shown<PanelPopupOk>(); }));
    EXPECT_EQ(told, "");
}

TEST_F(AccountRun, DISABLED_IsTheOneOrTheOther)
{
    const bool isGuest = AsyncGameManager::IsGuest();
    EXPECT_EQ(AsyncGameManager::GetUserName(), isGuest ? "Guest" : "Oak");
    EXPECT_EQ(Gold() > 1000, !isGuest); // a signed-in player has the gold that the other device has saved
}

TEST_F(Account, FollowsThePlayerToAnyDevice)
{
    BackendServer server;
    TemporaryFolder one, two, strangers;
    ASSERT_EQ(Run("MakesAnAccount", one, server), 0);
    EXPECT_EQ(server.PlayerCount(), 1u);
    EXPECT_THAT(server.Player("Oak")["league_scores"].Write(), testing::HasSubstr("70"))
        << "what the player won before having an account should count, too";
    ASSERT_EQ(Run("GoesOn", one, server), 0);
    ASSERT_EQ(Run("SignsOutAndInAgain", one, server), 0);
    EXPECT_EQ(Run("KnowsOnlyTheName", strangers, server), 0);
    EXPECT_EQ(Run("LeavesTheDeviceToAnotherGuest", strangers, server), 0);
    ASSERT_EQ(Run("SignsInOnAnEmptyDevice", two, server), 0);
    EXPECT_EQ(server.PlayerCount(), 1u);
    EXPECT_FALSE(Files::ListDeep(two / "players").empty())
        << "the progress that the player had on the second device should be kept there";
    ASSERT_EQ(Run("TakesWhatAnotherDeviceHasSaved", one, server), 0);

    PlaysOnBoth("NoticesTheOtherDevice", one, two, server);

    EXPECT_EQ(Run("TakesTheNameElm", one, server), 0);
    EXPECT_EQ(Run("IsElm", one, server), 0);
    EXPECT_EQ(Run("IsElm", two, server), 0)
        << "the other device knew the player by the former name, and should learn the new one";
}

TEST_F(Account, IsClosedToItsOtherDevicesByANewPassword)
{
    BackendServer server;
    TemporaryFolder device;
    ASSERT_EQ(Run("MakesAnAccount", device, server), 0);
    GameProcess playing("AccountRun.DISABLED_IsSignedOutAmidTheGame", device.Path(), server.Url(""));
    EXPECT_TRUE(RunFramesUntil(
        [&] { return Text::Contains(server.Player("Oak")["attribs"]["customData"].Text(), "|6000|"); }, 60.0));
    const HttpReply page = server.GameServers::Answer(
        {.method = "POST",
         .path = "/social/authorize",
         .query = "response_type=code&client_id=kravix&code_challenge_method=S256&code_challenge=a&"
                  "redirect_uri=http%3A%2F%2F127.0.0.1%3A9%2Fback&login=Oak&password=a%20long%20secret&new=" +
                  Encoding::ToUrl(newPassword)});
    EXPECT_EQ(page.status, 302) << page.body;
    EXPECT_EQ(playing.Wait(), 0);
}

TEST_F(Account, IsOfferedToThePlayersOtherDevices)
{
    BackendServer server;
    TemporaryFolder one;
    EXPECT_EQ(Run("IsOfferedOtherDevices", one, server), 0);
}

TEST_F(Account, WaitsForItsOwnerWhileOthersPlayOnTheDevice)
{
    BackendServer server;
    TemporaryFolder oaks, elms;
    ASSERT_EQ(Run("MakesAnAccount", oaks, server), 0);
    ASSERT_EQ(Run("IsElmTheSister", elms, server), 0);
    EXPECT_EQ(Run("LendsTheDeviceToElm", oaks, server), 0);
    EXPECT_EQ(Run("ComesBackToTheDevice", oaks, server), 0);
    EXPECT_EQ(Run("StaysOaksThoughAFriendSignsIn", oaks, server), 0);
    EXPECT_EQ(Run("SharesTheDeviceWithANewPlayer", oaks, server), 0);
}

TEST_F(Account, IsClosedOnAFriendsDeviceOnceItsOwnerSignsOutThere)
{
    BackendServer server;
    TemporaryFolder oaks, elms;
    ASSERT_EQ(Run("MakesAnAccount", oaks, server), 0);
    ASSERT_EQ(Run("IsElmTheSister", elms, server), 0);
    ASSERT_EQ(Run("LendsTheDeviceToElm", oaks, server), 0);
    const auto devices = [&] { return server.Player("Elm")["devices"].Count(); };
    EXPECT_EQ(devices(), 2u);
    EXPECT_EQ(Run("IsLeftByElm", oaks, server), 0);
    EXPECT_EQ(devices(), 1u);
    EXPECT_NE(server.Player("Elm")["attribs"]["fbid"].Text(), "") << "at home, she is still signed in";
    EXPECT_EQ(Run("IsElm", elms, server), 0);
}

TEST_F(Account, IsFoundAgainAfterAWrongAnswerToTheQuestionWhoPlays)
{
    BackendServer server;
    TemporaryFolder device;
    EXPECT_EQ(Run("IsTakenForTheSister", device, server), 0);
}

TEST_F(Account, IsFoundAgainThoughItsOwnerHasSignedOutOfASoldDevice)
{
    BackendServer server;
    TemporaryFolder sold, sisters, next;
    ASSERT_EQ(Run("MakesAnAccount", sold, server), 0);
    ASSERT_EQ(Run("IsSignedOutAndSold", sold, server), 0);
    ASSERT_EQ(Run("IsElmsAndSoldToo", sisters, server), 0);
    EXPECT_EQ(Run("TakesThePlaceOfASoldOne", next, server), 0);
}

TEST_F(Account, LetsThePlayerGoOnWithASaveThatIsBehindTheProfile)
{
    BackendServer server;
    TemporaryFolder one;
    ASSERT_EQ(Run("MakesAnAccount", one, server), 0);
    EXPECT_EQ(Run("IsAskedNothingThoughTheProfileIsFurther", one, server), 0);
}

TEST_F(Account, GoesOnFromTheOtherDeviceThoughTheGameEndsAtTheNotice)
{
    // in UntouchedRun, a loot case has filled since the last save
    for (const std::string run : {"AccountRun", "UntouchedRun"}) {
        BackendServer server;
        TemporaryFolder one, two;
        ASSERT_EQ(Run("MakesAnAccount", one, server), 0);
        ASSERT_EQ(Run("SignsInOnAnEmptyDevice", two, server), 0);
        PlaysOnBoth("EndsAtThatNotice", one, two, server, run);
        EXPECT_EQ(Run("HasTheOtherDevicesProgress", one, server, run), 0) << run;
    }
}

TEST_F(Account, IsLookedAtAgainAsItsOwnerComesBackToAnOpenGame)
{
    BackendServer server;
    TemporaryFolder one, two;
    ASSERT_EQ(Run("MakesAnAccount", one, server), 0);
    ASSERT_EQ(Run("SignsInOnAnEmptyDevice", two, server), 0);
    PlaysOnBoth("SitsDownAtItAgain", one, two, server);
}

TEST_F(Account, IsToldNothingByAGameThatNobodyTouches)
{
    BackendServer server;
    TemporaryFolder one;
    ASSERT_EQ(Run("MakesAnAccount", one, server), 0);
    EXPECT_EQ(Run("LiesOnTheTableOverNight", one, server), 0);
}

TEST_F(Account, AsksOnceWhichOfTwoSavesGoesOn)
{
    BackendServer server;
    TemporaryFolder one, two;
    ASSERT_EQ(Run("MakesAnAccount", one, server), 0);
    ASSERT_EQ(Run("SignsInOnAnEmptyDevice", two, server), 0);
    PlaysOnBoth("IsAskedWhichSave", one, two, server);
}

TEST_F(Account, GoesOnWithTheNewestSaveOfTheDeviceThatWasChosen)
{
    for (const char* what : {"Agrees", "Chooses"}) {
        SCOPED_TRACE(what);
        BackendServer server;
        TemporaryFolder one, two;
        ASSERT_EQ(Run("MakesAnAccount", one, server), 0);
        ASSERT_EQ(Run("SignsInOnAnEmptyDevice", two, server), 0);
        const auto playOn = [&] {
            EXPECT_TRUE(RunFramesUntil([&] { return Files::Exists(one / "asked"); }, 60.0));
            EXPECT_EQ(Run("PlaysOn", two, server), 0);
            EXPECT_TRUE(Files::Write(one / "later", ""));
        };
        PlaysOnBoth(what, one, two, server, "OtherPlaysOnRun", playOn);
    }
}

TEST_F(Account, IsComparedBeforeItReplacesAnotherDevicesSave)
{
    BackendServer server;
    TemporaryFolder one;
    ASSERT_EQ(Run("MakesAnAccount", one, server), 0);
    server.StandBetween([](const StandInRequest& request, const StandInServer::Handler& answer) {
        StandInReply reply = answer(request);
        if (request.method == "GET" && Text::Contains(request.path, "/storage/")) reply.delaySeconds = 0.3;
        return reply;
    });
    EXPECT_EQ(Run("ComparesBeforeItSends", one, server), 0);
}

TEST_F(Account, AsksWhichSaveGoesOnWhereBothDevicesHaveWon)
{
    BackendServer server;
    TemporaryFolder one, two;
    ASSERT_EQ(Run("MakesAnAccount", one, server), 0);
    ASSERT_EQ(Run("SignsInOnAnEmptyDevice", two, server), 0);
    PlaysOnBoth("IsAskedAfterWinningOnBoth", one, two, server);
}

/// A data folder is copied to a second computer, so both have the same device id. The game must ask for the account
/// there.
TEST_F(Account, IsAskedForWhereAFolderWasCopied)
{
    BackendServer server;
    TemporaryFolder one, two;
    ASSERT_EQ(Run("MakesAnAccount", one, server), 0);
    std::filesystem::copy(one.Path(), two.Path(),
                          std::filesystem::copy_options::recursive | std::filesystem::copy_options::overwrite_existing);
    PlaysOnBoth("NoticesTheOtherDevice", one, two, server);
}

TEST_F(Account, LeadsBackToWhereItWasMade)
{
    BackendServer server;
    TemporaryFolder one;
    EXPECT_EQ(Run("MakesAnAccountAtTheEvents", one, server), 0);
}

TEST_F(Account, WaitsWhileClocksDisagree)
{
    BackendServer server;
    TemporaryFolder one;
    EXPECT_EQ(Run("ReadsWhatBothClocksSay", one, server), 0);
}

TEST_F(Account, IsOfferedAfterTheMatchInWhichItWasMade)
{
    BackendServer server;
    TemporaryFolder one;
    EXPECT_EQ(Run("IsNamedInAMatch", one, server), 0);
}
TEST_F(Account, IsOfferedOnceAFriendsLobbyIsLeft)
{
    BackendServer server;
    TemporaryFolder one;
    EXPECT_EQ(Run("IsNamedInALobby", one, server), 0);
}

/// For an evening, the game was started without the address of its servers. It must keep what was won.
TEST_F(Account, KeepsWhatWasWonWithoutTheServer)
{
    BackendServer server;
    TemporaryFolder one;
    ASSERT_EQ(Run("MakesAnAccount", one, server), 0);
    EXPECT_EQ(GameProcess("AccountRun.DISABLED_PlaysWithoutTheServer", one.Path()).Wait(), 0);
    EXPECT_EQ(Run("HasWhatWasWonOffline", one, server), 0);
    EXPECT_EQ(Run("HasWhatWasWonOffline", one, server), 0);
}

TEST_F(Account, HasTheNetworksNameWithoutTheServer)
{
    BackendServer server;
    TemporaryFolder one;
    ASSERT_EQ(Run("SignsInAtOnce", one, server), 0);
    EXPECT_EQ(GameProcess("AccountRun.DISABLED_IsMaryAnn", one.Path()).Wait(), 0);
    EXPECT_EQ(Run("IsMaryAnn", one, server), 0);
}

/// A player whose name is from before there were any servers must be offered an account when the alliance needs one.
TEST_F(Account, IsOfferedAtTheAllianceToAPlayerWithoutOne)
{
    BackendServer server;
    TemporaryFolder one;
    EXPECT_EQ(GameProcess("AccountRun.DISABLED_TakesANameOffline", one.Path()).Wait(), 0);
    EXPECT_EQ(Run("IsOfferedAnAccount", one, server), 0);
}

static StandInReply PassOn(const StandInRequest& request, const StandInServer::Handler& answer)
{
    return answer(request);
}

TEST_F(Account, KeepsItsOwnersProgressOnADeviceThatOthersPlayOn)
{
    BackendServer server, empty;
    TemporaryFolder oaks, elms;
    ASSERT_EQ(Run("MakesAnAccount", oaks, server), 0);
    ASSERT_EQ(Run("IsElmTheSister", elms, server), 0);
    ASSERT_EQ(Run("LendsTheDeviceToElm", oaks, server), 0);
    server.GiveWayTo(empty);
    EXPECT_EQ(Run("ComesBackWithoutAnAccount", oaks, server), 0);
    server.StandBetween(PassOn);
    EXPECT_EQ(Run("HasWhatWasWonOffline", oaks, server), 0) << "the server should know the player again";
}

TEST_F(Account, IsThereAgainOnceTheServerKnowsIt)
{
    BackendServer server, empty;
    TemporaryFolder one;
    ASSERT_EQ(Run("MakesAnAccount", one, server), 0);
    server.GiveWayTo(empty);
    EXPECT_EQ(GameProcess("BrokenStartRun.DISABLED_ClosesTheGameAtTheTitle", one.Path(), server.Url("")).Wait(), 0);
    EXPECT_EQ(Run("PlaysWithoutAKnownAccount", one, server), 0)
        << "the player hasn't read the notice yet, and should get it again";
    EXPECT_EQ(Run("IsAGuest", one, server), 0);
    server.StandBetween(PassOn);
    EXPECT_EQ(Run("HasWhatWasWonOffline", one, server), 0);
}

TEST_F(Account, SurvivesWhatTheServersRefuse)
{
    BackendServer server;
    server.AddPlayer({.attributes = Json::Members{{"username", "Elm"}}});
    TemporaryFolder one;
    server.StandBetween([](const StandInRequest& request, const StandInServer::Handler& answer) {
        return Text::Contains(request.path, "/Willow") ? StandInReply{.status = 500} : answer(request);
    });
    EXPECT_EQ(Run("GetsNoAnswer", one, server), 0);
    EXPECT_EQ(Run("GivesUpInTheBrowser", one, server), 0);
    EXPECT_EQ(Run("HasNoBrowser", one, server), 0)
        << "a player without a browser should be able to open the address elsewhere";
    ASSERT_EQ(Run("MakesAnAccount", one, server), 0);
    EXPECT_EQ(Run("WantsAnothersName", one, server), 0);
    EXPECT_TRUE(Text::Contains(server.Player("Oak")["attribs"]["customData"].Text(), "|4400|"))
        << "the progress should be saved, although the server refuses the player's new name";

    std::atomic<int> writes = 0, checks = 0;
    const StandInBetween between(server, [&](const StandInRequest& request, const StandInServer::Handler& answer) {
        const bool isSave = Text::Contains(request.path, "/storage/");
        if (isSave && request.method == "POST") ++writes;
        const bool isCheck = isSave && Text::Contains(request.query, "qv_device_data");
        checks += isCheck;
        return isCheck ? StandInReply{.status = 500} : answer(request);
    });
    EXPECT_EQ(Run("SavesInVain", one, server), 0);
    EXPECT_EQ(writes, 0) << "another device may have saved";
    EXPECT_LE(checks, 10) << "all games together would keep them down";
}

TEST_F(Account, LosesAndDoublesNothingWhereTheNetworkFailsDuringSaves)
{
    BackendServer server;
    TemporaryFolder one, two;
    ASSERT_EQ(Run("MakesAnAccount", one, server), 0);
    ASSERT_EQ(Run("SignsInOnAnEmptyDevice", two, server), 0);
    std::atomic<int> changes = 0;
    const StandInBetween between(server, [&](const StandInRequest& request, const StandInServer::Handler& answer) {
        const bool isChange = request.method == "POST" &&
                              (Text::Contains(request.path, "/storage/") || Text::Contains(request.path, "/wallet/"));
        // changes are counted in sevens: the first four fail, and the other three come through; 7: this request changes
        // nothing
        const int turn = isChange ? changes++ % 7 : 7;
        if (turn == 0 || turn == 2) return StandInReply{.body = "lost on its way there", .breaksOffAfter = 1};
        StandInReply reply = answer(request);
        // the server has done what was asked, but its answer is lost
        if (turn == 1 || turn == 3) reply.breaksOffAfter = 1;
        return reply;
    });
    for (const TemporaryFolder* device : {&one, &two, &one, &two}) EXPECT_EQ(Run("EarnsAHundred", *device, server), 0);
    EXPECT_GE(changes, 14);
    server.StandBetween(PassOn);
    EXPECT_EQ(Run("EarnsAHundred", one, server), 0);
    const Json oak = server.Player("Oak");
    EXPECT_THAT(oak["attribs"]["customData"].Text(), testing::HasSubstr("|5932|"));
    EXPECT_EQ(oak["currencies"]["currency_1"].Int(), 5832)
        << "the server's wallet should be as it was when the player last came";
}

TEST_F(Account, WaitsWhileTheServerIsLookedAfter)
{
    BackendServer server;
    TemporaryFolder one;
    ASSERT_EQ(Run("MakesAnAccount", one, server), 0);
    std::atomic<int> logins = 0;
    const StandInBetween between(server, [&](const StandInRequest& request, const StandInServer::Handler& answer) {
        constexpr const char* refusal = R"({"status":"{0}","error":{"code":-9,"code_str":"{1}","message":"soon"}})";
        const auto refuse = [&](const char* status, const char* name) {
            return StandInReply::Json(Text::Replace(Text::Replace(refusal, "{0}", status), "{1}", name));
        };
        if (request.path.ends_with("/login") && ++logins == 1) return refuse("maintenance", "E_MAINTENANCE");
        if (request.path.ends_with("/Ash")) return refuse("error", "E_PROFILE_LOCKED");
        return answer(request);
    });
    EXPECT_EQ(GameProcess("BrokenStartRun.DISABLED_WaitsForTheServer", one.Path(), server.Url("")).Wait(), 0);
    EXPECT_EQ(logins, 2);
}

TEST_F(Account, WaitsForTheNetwork)
{
    BackendServer server;
    TemporaryFolder one;
    ASSERT_EQ(Run("MakesAnAccount", one, server), 0);
    const StandInBetween between(server, [&](const StandInRequest& request, const StandInServer::Handler& answer) {
        return Files::Exists(one.Path() + offlineNote) ? answer(request) : StandInReply{.status = 502};
    });
    for (const char* moment : {"BeforeTheGameNotices", "AfterItsFrame"}) {
        const std::string run = std::string("BrokenStartRun.DISABLED_TriesAgain") + moment;
        EXPECT_EQ(GameProcess(run, one.Path(), server.Url("")).Wait(), 0) << moment;
        Files::Delete(one.Path() + offlineNote);
    }
}

TEST_F(Account, IsOfferedOnADeviceThatHasLostAllElse)
{
    BackendServer server;
    TemporaryFolder one;
    ASSERT_EQ(Run("MakesAnAccount", one, server), 0);
    using std::filesystem::directory_iterator, std::filesystem::path;
    for (const path& file : std::vector<path>(directory_iterator(one.Path()), directory_iterator()))
        if (!file.filename().string().starts_with("device-")) std::filesystem::remove_all(file);
    EXPECT_EQ(GameProcess("BrokenStartRun.DISABLED_IsKnownByTheDevice", one.Path(), server.Url("")).Wait(), 0);
}

/// Kills the game at some of the requests by which a device takes over an account; with ROUNDS set, at each of them.
/// The account must stay complete.
TEST_F(Account, IsWholeWhereverAChangeStops)
{
    // requests since the player has chosen an account; declared before the server, whose threads use it
    std::atomic<int> asked = -1;
    BackendServer server;
    TemporaryFolder one;
    ASSERT_EQ(Run("MakesAnAccount", one, server), 0);
    const auto stopAt = [&](int last) {
        asked = -1;
        server.StandBetween([&asked, last](const StandInRequest& request, const StandInServer::Handler& answer) {
            if (asked >= 0 || request.path.ends_with("/token")) ++asked;
            return asked >= last ? StandInReply{.delaySeconds = 1000.0} : answer(request);
        });
    };
    const auto change = [&](int last) {
        TemporaryFolder device;
        stopAt(last);
        {
            GameProcess changing("AccountRun.DISABLED_SignsInOnAnEmptyDevice", device.Path(), server.Url(""));
            if (!RunFramesUntil([&] { return asked >= last; }, 5.0)) return;
        } // the end of this block kills the game that `changing` has started
        server.StandBetween(PassOn);
        EXPECT_EQ(Run("IsTheOneOrTheOther", device, server), 0) << "stopped at request " << last;
    };
    TemporaryFolder another;
    stopAt(1000);
    ASSERT_EQ(Run("SignsInOnAnEmptyDevice", another, server), 0);
    const int all = asked, step = std::getenv("ROUNDS") ? 1 : std::max(all / 3, 1);
    EXPECT_GT(all, 10);
    for (int last = 1; last <= all; last += step) change(last);
}

TEST_F(Account, IsWholeThoughAChangeIsBrokenOff)
{
    BackendServer server;
    TemporaryFolder one;
    ASSERT_EQ(Run("MakesAnAccount", one, server), 0);
    const int last = Asked("ROUNDS", 4);
    for (int i = 1; i <= last; ++i) {
        TemporaryFolder device;
        {
            GameProcess changing("AccountRun.DISABLED_SignsInOnAnEmptyDevice", device.Path(), server.Url(""));
            std::this_thread::sleep_for(std::chrono::milliseconds(2000 * i / last));
        } // the end of this block kills the game that `changing` has started
        EXPECT_EQ(Run("IsTheOneOrTheOther", device, server), 0) << "in round " << i;
    }
}

TEST_F(Account, IsStillThereThoughTheGameEndsWhileItsOwnerLeaves)
{
    BackendServer server;
    TemporaryFolder oaks;
    ASSERT_EQ(Run("MakesAnAccount", oaks, server), 0);
    ASSERT_EQ(Run("EndsWhileLeavingTheDevice", oaks, server), 0);
    EXPECT_EQ(Run("GoesOn", oaks, server), 0);
}

TEST_F(Account, IsMadeByAGuestWhoWasAboutToLeaveTheDevice)
{
    const BackendServer server;
    const TemporaryFolder device;
    EXPECT_EQ(Run("StaysAfterAll", device, server), 0);
    EXPECT_EQ(Run("IsNobodyElse", device, server), 0);
}

TEST_F(Account, IsFoundThoughNobodyHeardThatItWasMade)
{
    BackendServer server;
    TemporaryFolder device, other;
    std::atomic<bool> isMade = false;
    const StandInBetween between(server, [&](const StandInRequest& request, const StandInServer::Handler& answer) {
        StandInReply reply = answer(request);
        if (!request.path.ends_with("/new")) return reply;
        isMade = true;
        return StandInReply{.delaySeconds = 1000.0};
    });
    {
        GameProcess making("AccountRun.DISABLED_TriesItsNameAgain", device.Path(), server.Url(""));
        ASSERT_TRUE(RunFramesUntil([&] { return isMade.load(); }, 60.0));
    } // kills the game
    server.StandBetween(PassOn);
    EXPECT_EQ(Run("TriesItsNameAgain", device, server), 0);
    EXPECT_NE(Run("TriesItsNameAgain", other, server), 0) << "that is somebody else";
    EXPECT_EQ(server.PlayerCount(), 1u);
}
