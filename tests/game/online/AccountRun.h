// Runs of the game with an account at its servers. Each run is its own process, with the data of one device.
#pragma once

#include "backend/async/QV_AsyncMultiplayer.h"
#include "engine/data/TemporaryFolder.h"
#include "engine/input/Browser.h"
#include "engine/net/WebRequest.h"
#include "engine/scene/Loop.h"
#include "fight/flow/ModeProgression.h"
#include "game/StartedGame.h"
#include "online/AsyncGameManager.h"
#include "player/PlayerData.h"
#include "player/save/PlayerSaveData.h"
#include "screens/profile/PanelPopupLogin.h"
#include "screens/profile/PanelPopupProfileSelect.h"
#include "services/logging/WireLog.h"
#include "services/utilities/ServiceSettings.h"
#include "support/ClockAhead.h"
#include "support/Frames.h"
#include "support/GameProcess.h"
#include "support/UiPlayer.h"
#include "support/servers/BackendServer.h"
#include "ui/framework/popups/PanelPopupConsent.h"
#include "ui/framework/popups/PanelPopupOk.h"
#include "ui/framework/popups/PanelPopupYesNo.h"
#include "ui/framework/popups/Popups.h"

inline constexpr double fightLasts = 40.0; // seconds

/// Lets the servers' clock go on by the length of a fight whenever a game asks for it, see SpendTimeOnFight.
inline void LetFightsLast(BackendServer& server)
{
    server.On("/fight", [](const StandInRequest&) {
        SetClockTo(DateTime::UtcNow() + TimeSpan::FromSeconds(fightLasts));
        return StandInReply{};
    });
}

/// One run of the game, on a device that knows its servers' address.
class AccountRun : public GameTest
{
protected:
    void SetUp() override
    {
        GameTest::SetUp();
        ServiceSettings::backendInstead = GameProcess::Argument();
        if (const char* wire = std::getenv("WIRE")) WireLog::path = wire;
        Begin();
    }
    virtual void Begin() { StartGame(); }

    /// Lets as much time pass at the servers as a fight takes. They wouldn't believe its result otherwise.
    static void SpendTimeOnFight()
    {
        EXPECT_TRUE(WebRequest::Get(GameProcess::Argument() + "/fight").SendAndWait().IsSuccess());
    }

    template <class T> static T* Shown()
    {
        Ref<T> popup = PopupManager::GetInstance()->GetPopup<T>();
        return popup.Get();
    }
    template <class T> static bool Comes()
    {
        return RunFramesUntil([] { return Shown<T>() && Shown<T>()->Object().IsActive(); });
    }
    /// Whether the game has restarted and reached its title screen. Tries again if no server has answered on the way,
    /// and refuses to be reported, which each new player is asked.
    static bool IsAtHomeAgain()
    {
        const Connection hears = Loop::ReadInput().Connect([] {
            PanelPopupOk* notice = PopupManager::GetInstance() ? Shown<PanelPopupOk>() : nullptr;
            const bool isStarting = !GameManager::IsInitializationComplete();
            if (isStarting && notice && notice->callbackTag == "serverNotice" && !notice->GetInTransition())
                notice->OnButton_Center();
            PanelPopupConsent* question = PopupManager::GetInstance() ? Shown<PanelPopupConsent>() : nullptr;
            if (question && !question->GetInTransition()) question->OnButton_Left();
        });
        return RunFramesUntil([] { return !GameManager::IsInitializationComplete(); }) &&
               RunUntilMenu(UIManager::MenuState::INTRO_TOUCH);
    }
    /// Accepts the notice that an account exists. Returns whether the game has started again with it.
    static bool StartsWithAccount()
    {
        if (!Comes<PanelPopupOk>()) return false;
        Shown<PanelPopupOk>()->OnButton_Center();
        return IsAtHomeAgain();
    }
    /// Signs in under a name that nobody has used yet. The player is asked, since the name may be mistyped.
    static bool SignInAsNew(const std::string& who)
    {
        SignIn(who);
        if (!Comes<PanelPopupYesNo>()) return false;
        const std::string first = who.substr(0, who.find(' '));
        EXPECT_EQ(UiPlayer::TextOf(*Shown<PanelPopupYesNo>(), "labelInfo"),
                  Texts::Format("k_POP_PROFILE_NO_ACCOUNT", first));
        UiPlayer::Picture("account_new");
        Shown<PanelPopupYesNo>()->OnButton_Right();
        return StartsWithAccount();
    }
    /// Enters the player's name, which creates the account.
    static bool SignUp(const std::string& name)
    {
        return AsyncGameManager::UpdateUserName(name) && StartsWithAccount();
    }
    /// Asks to join the first alliance that is found by this name. An open one lets the player in at once.
    static void AskToJoin(const std::string& alliance)
    {
        bool isAsked = false;
        const Connection finds = QV_AsyncMultiplayer::OnSearchClansSuccessEvent.Connect([&](const auto& found, auto&&) {
            ASSERT_FALSE(found.empty()) << alliance;
            QV_AsyncMultiplayer::Instance()->clans.SendClanJoinRequest(found.front(), ClanRole::none, {}, {});
            isAsked = true;
        });
        QV_AsyncMultiplayer::Instance()->clans.SearchClans({{"name", alliance}}, 1, 0, {});
        EXPECT_TRUE(RunFramesUntil([&] { return isAsked; }, 60.0));
    }
    static void SignIn(const std::string& who, const std::string& password = "a long secret")
    {
        Ref<PanelPopupLogin> login = Popups::Open<PanelPopupLogin>();
        UiPlayer::RunSeconds(0.6f);
        UiPlayer::Picture("account_login");
        UiPlayer::Click(*login, "buttonSignIn");
        SignInInBrowser(who, password);
    }
    static void SignInInBrowser(const std::string& who, const std::string& password = "a long secret")
    {
        (void)RunFramesUntil([] { return Browser::LastAddress().starts_with("http"); });
        auto browser = WebRequest::PostForm(Browser::LastAddress(), {{"login", who}, {"password", password}}).Send();
        EXPECT_TRUE(RunFramesUntil([&] { return browser->IsDone(); }));
    }
    static bool Saves(int64_t gold)
    {
        PlayerWallet& wallet = PlayerData::Current().m_wallet;
        (void)wallet.AttemptCredit(eCurrency::Gold, static_cast<int>(gold - wallet.Gold()), "test");
        PlayerSaveData& save = *GameManager::Manager<PlayerSaveData>();
        if (!RunFramesUntil([&] { return !save.IsBusySaving; })) return false;
        save.SetDirty(PlayerSaveData::eSave::ALL, true, true);
        return save.IsBusySaving && RunFramesUntil([&] { return !save.IsBusySaving; }) && !save.IsFailedSaving;
    }
    /// Waits for the results of a fight whose prize may depend on the servers. Returns false if the player can't leave
    /// the results.
    static bool SeesResults(const std::shared_ptr<ModeProgression>& way)
    {
        const auto goesOn = std::make_shared<std::optional<bool>>();
        GameManager::m_instance->StartRoutine(AwaitResults(way, goesOn));
        return RunFramesUntil([&] { return goesOn->has_value(); }, 60.0) && **goesOn;
    }
    static int64_t Gold() { return PlayerData::Current().m_wallet.Gold(); }

private:
    static Routine AwaitResults(std::shared_ptr<ModeProgression> way, std::shared_ptr<std::optional<bool>> goesOn)
    {
        bool isPaid = true;
        co_await way->AwaitPayment(isPaid);
        *goesOn = isPaid;
    }
};
