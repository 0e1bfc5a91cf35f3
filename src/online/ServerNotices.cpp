// The part of AsyncGameManager that tells the player about the game's server, while the game starts and later.
#include "backend/chat/QV_ChatHandler.h"
#include "backend/client/VXException.h"
#include "core/balancing/GameVariables.h"
#include "engine/data/Text.h"
#include "engine/data/Texts.h"
#include "engine/input/Input.h"
#include "engine/scene/Time.h"
#include "engine/scene/UnscaledWait.h"
#include "engine/ui/text/Markup.h"
#include "game/GameManager.h"
#include "online/AsyncGameManager.h"
#include "online/IngameAccess.h"
#include "player/PlayerData.h"
#include "player/inbox/PlayerInbox.h"
#include "player/save/PlayerSaveData.h"
#include "player/save/ReplacedSaves.h"
#include "player/save/SyncInfo.h"
#include "services/analytics/Reports.h"
#include "services/platform/Device.h"
#include "services/platform/NativeToast.h"
#include "services/remotedata/PluginsManager.h"
#include "services/utilities/PlayerPrefsManager.h"
#include "ui/framework/UIManager.h"
#include "ui/framework/popups/PanelPopupOk.h"
#include "ui/framework/popups/PanelPopupYesNo.h"
#include "ui/framework/popups/Popups.h"

using Backend = QV_AsyncMultiplayer;

/// Reports to the game's makers that another device uses the account, at most once per start. The player isn't told.
static void ReportSecondDevice()
{
    static bool hasTold = false;
    const std::string isWanted = PluginsManager::GetVariableValue("SINGLE_SIGN_ON");
    if (Backend::IsInitialized() && (isWanted.empty() || isWanted == "1") && !std::exchange(hasTold, true))
        Reports::Record("OnMultipleConnectionDetected");
}

static void ReportWrongClock(int64_t seconds)
{
    static bool hasTold = false;
    if (Backend::IsInitialized() && GameManager::m_state != eGameState::GAME && !std::exchange(hasTold, true))
        Reports::Record("OnDateTimeMismatchDetected", {{"seconds", seconds}});
}

void AsyncGameManager::ListenToServer()
{
    for (auto* failure :
         {&Backend::OnAsyncFailedEvent, &Backend::OnServerErrorEvent, &Backend::OnGetProfileFailureEvent})
        m_listening.Add(*failure, this, [this](int, Text message, Text tag) {
            if (tag != ClanRequests::clanTag) ShowServerError(message);
        });
    m_listening.Add(Backend::OnUserLockedEvent, this, [this](Text, Text) {
        // The message ends with the user name and the device's id, since the support asks for both.
        ShowNoWayToPlay("k_POP_PROFILE_LOCKED_TITLE",
                        Texts::Get("k_POP_USER_LOCKED") + "\n\n" + Backend::userName + "\n" + Device::IdForLogs());
    });
    // the account got a new password on another device, or from the servers' operator, while the player is here
    m_listening.Add(Backend::OnFailureEvent, this, [this](const VXException& why, Text) {
        if (!GameManager::IsInitializationComplete() || !why.extra_data["has_new_password"].Bool()) return;
        ShowNotice("k_POP_PROFILE_HEADER", Texts::Get("k_POP_LOGIN_NEW_PASSWORD"), "k_BUTTON_RESTART", [this] {
            CloseNotice();
            GameManager::m_instance->RelaunchGame();
        });
    });
    m_listening.Add(Backend::OnServerUnderMaintenanceEvent, this, [this](Text, Text) {
        ShowNoWayToPlay("k_POP_NETWORK_MAIT_TITLE", Texts::Get("k_POP_MAINTENANCE"));
    });
    m_listening.Add(Backend::OnNetworkFailureEvent, this, [this](int, Text, Text) { ShowNoNetwork(); });
    m_listening.Add(Backend::OnNetworkSuccessEvent, this, [this](Text) {
        // closes only the dialog about the lost network; dialogs about other problems stay open
        if (m_isAboutNetwork) CloseNotice();
    });

    m_listening.Add(Backend::OnUpdatePlayerSavedDataSuccessEvent, this,
                    [this](const Backend::User&, const Backend::TextMap&, Text) { PublishProfile(); });
    for (auto* changed : {&Backend::OnPlayerJoinedClanEvent, &Backend::OnPlayerLeftClanEvent})
        m_listening.Add(*changed, this, [this](Text, Text, Text) { PublishProfile(); });
    m_listening.Add(GameManager::OnStateChanged, this, [](eGameState now, eGameState before) {
        if (now == eGameState::MENU) IngameAccess::ReleaseAccess();
        if (now == eGameState::GAME) PauseNews();
        if (now == eGameState::MENU) ResumeNews(before == eGameState::GAME);
    });
    m_listening.Add(Backend::OnChatCustomDataRefreshEvent, this, [](Text receiver, Text tag) {
        if (!Backend::IsMatched(receiver)) return;
        if (tag == QV_ChatHandler::GiftTag) Backend::Instance()->LoadUserInventory({});
        if (tag == QV_ChatHandler::InviteTag) Backend::Instance()->clans.GetPendingClanInvites({});
    });
    // compares the saves, since the player may have continued on the other device
    m_listening.Add(Backend::OnChatMultipleConnectionFound, this, [] {
        ReportSecondDevice();
        if (GameManager::m_state == eGameState::MENU) Backend::Instance()->CheckUserSaveDataChanged({});
    });
    m_listening.Add(PlayerSaveData::OnServerCopyIsNewer, this, &AsyncGameManager::ShowNewerSaveExists);
    m_listening.Add(PlayerSaveData::OnServerCopyIsOlder, this, &AsyncGameManager::CloseNotice);
    m_listening.Add(Backend::OnDateTimeMismatched, this, &AsyncGameManager::OnDateTimeMismatched);
    m_listening.Add(PlayerSaveData::OnTwoSaves, this, &AsyncGameManager::AskWhichSave);
    m_listening.Add(UIManager::OnMenuQuitPopupEvent, this,
                    [] { GameManager::Manager<PlayerSaveData>()->SendUnsentChanges(); });
}

/// Called before a fight, so that news of other players wait until it is over.
void AsyncGameManager::PauseNews()
{
    QV_ChatHandler::SilentMessagingEnable = QV_ChatHandler::ReConnectEnable = false;
    Backend* backend = Backend::Instance();
    if (!backend) return;
    backend->StopPollingNotifications();
    if (backend->chatHandler) backend->chatHandler->SendStatus(false);
    if (ClanFeed::bActivityPollInProgress) backend->clanFeed.PauseClanActivityPolling();
}

/// Resumes what PauseNews has stopped, and after a fight fetches the news that have come meanwhile.
void AsyncGameManager::ResumeNews(bool isBackFromFight)
{
    QV_ChatHandler::SilentMessagingEnable = QV_ChatHandler::ReConnectEnable = true;
    Backend* backend = Backend::Instance();
    if (!backend) return;
    if (backend->chatHandler) backend->chatHandler->SendStatus(true);
    if (ClanFeed::bActivityPollInProgress) backend->clanFeed.ResumeClanActivityPolling({});
    // does nothing during the game's start, since the login itself begins to ask for notifications
    if (!isBackFromFight) return;
    constexpr int asBefore = 0;
    backend->StartPollingNotifications(asBefore, {});
    if (!Backend::PlayersClan()) return;
    backend->clans.GetClanMembers(true, {});
    backend->clanData.GetClanSavedData(Backend::PlayersClan(), {}, ClanRequests::clanTag);
}

bool AsyncGameManager::CanJoinChatServer()
{
    const Backend* backend = Backend::Instance();
    if (!Backend::IsInitialized() || IsGuest() || !backend->ShouldConnectChatServer()) return false;
    const GameVariables& variables = GameVariables::Instance();
    const int level = PlayerData::Current().m_XpLevels.GetCurrentXpLevel();
    return level >= std::min(variables.VersusUnlockLevel, variables.AllianceUnlockLevel) || Backend::PlayersClan();
}

/// Keeps the player connected to the chat after the login, once they have the level for it. The pauses get longer if
/// the server refuses the player several times.
Routine AsyncGameManager::StayInChat()
{
    constexpr double shortest = 2.0, longest = 60.0;
    for (double pause = shortest;;) {
        const bool isAtLeisure = GameManager::m_state == eGameState::MENU && GameManager::IsInitializationComplete();
        const bool isWanted = isAtLeisure && CanJoinChatServer();
        if (isWanted) Backend::Instance()->JoinChatServer({}, ClanRequests::clanTag);
        pause = isWanted ? std::min(longest, 2.0 * pause) : shortest;
        co_await UnscaledSeconds(pause);
    }
}

/// Asks for the player's messages regularly, since other players may have sent some.
Routine AsyncGameManager::PollInbox()
{
    constexpr double pause = 300.0;
    for (;;) {
        co_await Until(
            [] { return GameManager::m_state == eGameState::MENU && GameManager::IsInitializationComplete(); });
        PlayerInbox::AskServer();
        // a fight ends the pause early, so that the server is also asked after each fight
        co_await Within(pause, [] { return GameManager::m_state == eGameState::GAME; });
    }
}

static constexpr const char* noNetwork = "k_POP_NETWORK_HEADER";

/// Shows one dialog at a time, and none during a fight.
void AsyncGameManager::ShowNotice(const char* title, const std::string& text, const char* button,
                                  std::function<void()> onPressed)
{
    if (m_notice || GameManager::m_state == eGameState::GAME) return;
    Ref<PanelPopupOk> popup =
        Popups::Ask<PanelPopupOk>("serverNotice",
                                  Bind(this, [onPressed = std::move(onPressed)](const std::string&, PopupButtonClick,
                                                                                PopUpBase*) { onPressed(); }),
                                  Texts::Get(title), text, Texts::Get(button), false);
    if (!popup) return;
    popup->restrictBackbutton = true;
    popup->PutOverLoading();
    m_notice = popup;
    m_isAboutNetwork = std::string_view(title) == noNetwork;
}

void AsyncGameManager::CloseNotice()
{
    if (m_notice) m_notice->ClosePopup(true);
    m_notice = {};
}

/// Tells the player of an error at the servers. During the start, it always does, since the game can't continue without
/// them. Later, it only does if a remote setting demands it: usually, the screen that has sent the request tells of its
/// error.
void AsyncGameManager::ShowServerError(const std::string& reason)
{
    constexpr float secondsToRead = 3.0f;
    if (!GameManager::IsNetworkConnected()) return;
    const auto isOn = [](const char* variable) { return PluginsManager::GetVariableValue(variable) == "1"; };
    const bool isBrief = isOn("ENABLE_FLOATING_SERVER_ERROR");
    const std::string text =
        isOn("ENABLE_SERVER_ERROR_MSG") && !isBrief ? Markup::Escape(reason) : Texts::Get("k_POP_ERROR_MISC");
    if (!GameManager::IsInitializationComplete()) return ShowNoWayToPlay("k_POP_ERROR_HEADER", text);
    if (!isOn("ENABLE_SERVER_ERROR")) return;
    if (isBrief) return NativeToast::Show(text, secondsToRead);
    ShowNotice("k_POP_ERROR_HEADER", text, "k_BUTTON_OK", [this] { CloseNotice(); });
}

void AsyncGameManager::ShowNoWayToPlay(const char* title, const std::string& text)
{
    ShowNotice(title, text, "k_BUTTON_RETRY", [this] {
        CloseNotice();
        GameManager::m_instance->RelaunchGame();
    });
}

/// Shows on the home screen how to get the account back. What to show is stored on the device, so it also appears after
/// a restart of the game.
Routine AsyncGameManager::ShowLostAccount()
{
    const auto isAtHome = [] { return UIManager::GetStateMenu() == UIManager::MenuState::HOME; };
    co_await Until([=] { return !isAtHome(); }); // waits for the screen from before the restart to close
    co_await Until([this, isAtHome] { return isAtHome() && !m_notice; });
    const std::vector<std::string> told = ::Text::Split(PlayerPrefsManager::GetString(lostKey), " ");
    if (told.size() < 2) co_return;
    ShowNotice(told[0].c_str(), Texts::Get(told[1]), "k_BUTTON_OK", [this] {
        PlayerPrefsManager::DeleteKey(lostKey);
        CloseNotice();
    });
}

/// Tells the player that there is no network. Not used during the game's start, which has a dialog of its own.
void AsyncGameManager::ShowNoNetwork()
{
    if (!GameManager::IsInitializationComplete() || !Backend::IsInitialized()) return;
    Reports::Record("OnNetworkError");
    ShowNotice(noNetwork, Texts::Get("k_POP_NETWORK_INACTIVE"), "k_BUTTON_RETRY", [this] {
        if (GameManager::IsNetworkConnected()) return CloseNotice();
        m_notice->ShowNewAttempt();
    });
}

/// Whether the player was away long enough to play on another device; a short look at another window doesn't count.
/// TwoSaves compares the saves afterwards.
static bool MayHavePlayedElsewhere(double secondsAway)
{
    const std::string isChecked = PluginsManager::GetVariableValue("SAVE_DATA_CHECK");
    const int allowed = ::Text::ToInt(PluginsManager::GetVariableValue("SAVE_DATA_ALLOWED_SEC")).value_or(5);
    return Backend::IsInitialized() && GameManager::m_state == eGameState::MENU && secondsAway > allowed &&
           (isChecked.empty() || isChecked == "1");
}

/// Checks for progress on other devices at the player's first touch after a long time, since the game may have stayed
/// open while the player was away.
void AsyncGameManager::OnFrame()
{
    constexpr double moment = 60.0;
    const InputDevice* device = Input::Current<InputDevice>();
    if (!device) return;
    const double before = std::exchange(m_lastTouch, device->LastUsedSeconds());
    if (m_lastTouch - before > moment && MayHavePlayedElsewhere(m_lastTouch - before))
        Backend::Instance()->CheckUserSaveDataChanged({});
}

void AsyncGameManager::OnPause(bool isPaused)
{
    // true if the player is fighting; during a fight, the chat shows the player as away anyway
    const bool isFighting = GameManager::m_state == eGameState::GAME;
    if (Backend::IsInitialized() && Backend::Instance()->chatHandler && !isFighting)
        Backend::Instance()->chatHandler->HandleApplicationPause(isPaused);
    const double now = Time::RealSinceStart();
    if (isPaused)
        m_awaySince = now;
    else if (MayHavePlayedElsewhere(now - std::exchange(m_awaySince, 0.0)))
        Backend::Instance()->CheckUserSaveDataChanged({});
}

/// Tells the player that another device has more progress, and that nothing here would be lost.
void AsyncGameManager::ShowNewerSaveExists()
{
    ShowNotice("k_POP_DATA_CHANGED_TITLE", Texts::Get("k_POP_DATA_CHANGED_DESC"), "k_BUTTON_OK",
               [] { GameManager::Manager<PlayerSaveData>()->ContinueWithServersSave(); });
}

/// Returns the time of the device's clock and that of the server's clock as text, since either clock may be wrong.
static std::string DescribeClocks(int64_t secondsAhead)
{
    const std::string pattern = Texts::GetPlain("k_DATE_PATTERN") + " HH:mm";
    const DateTime here = DateTime::Now(), there = here - TimeSpan::FromSeconds(static_cast<double>(secondsAhead));
    return Texts::Format("k_POP_ILLEGAL_DEVICE_TIME_DESC", here.ToText(pattern), there.ToText(pattern));
}

void AsyncGameManager::OnDateTimeMismatched(int64_t secondsAhead)
{
    const std::string platforms = ::Text::ToLower(PluginsManager::GetVariableValue("DATE_TIME_ALLOWED_PLATFORM"));
    if (!platforms.empty() && !::Text::Contains(platforms, ::Text::ToLower(Device::PlatformName()))) return;
    const std::string isChecked = PluginsManager::GetVariableValue("DATE_TIME_CHECK");
    const int64_t allowed =
        ::Text::ToInt64(PluginsManager::GetVariableValue("DATE_TIME_ALLOWED_DIFF_SEC")).value_or(600);
    if ((!isChecked.empty() && isChecked != "1") || std::abs(secondsAhead) <= allowed) return;
    if (!GameManager::IsInitializationComplete()) return;
    ReportWrongClock(secondsAhead);
    ShowNotice("k_POP_ILLEGAL_ACCESS_TITLE", DescribeClocks(secondsAhead), "k_BUTTON_OK", [this] {
        CloseNotice();
        if (Backend::IsInitialized()) Backend::Instance()->GetCurrentTime({});
    });
}

/// Describes two saves by their progress, and by when they were written, since their progress may look the same.
static std::string DescribeSaves(const char* text, const Json& one, const Json& other)
{
    const PlayerSaveData& saves = *GameManager::Manager<PlayerSaveData>();
    const SavedProgress first = saves.ProgressOf(one), second = saves.ProgressOf(other);
    const auto written = [](const Json& save) {
        return DateTime::FromUnixSeconds(SyncInfo::In(save).timeStampSec)
            .ToLocal()
            .ToText(Texts::GetPlain("k_DATE_PATTERN") + " HH:mm");
    };
    return Texts::Format(text, first.level, first.wrestlers, first.gold, second.level, second.wrestlers, second.gold,
                         written(one), written(other));
}

/// Asks the player which of two saves to continue with. Also used during the game's start, which waits for the answer.
/// The save that isn't chosen is kept as a file.
void AsyncGameManager::AskWhichSave(const Json& servers)
{
    constexpr const char* tag = "TWO_SAVES";
    CloseNotice(); // closes an open dialog, which would cover the question
    // closes the question about an older save, if it is still open
    if (const Ref<PopupManager> popups = PopupManager::GetInstance()) popups->DeactivatePopup(tag);
    const auto choose = [](bool isServers) { GameManager::Manager<PlayerSaveData>()->OnSaveChosen(isServers); };
    Ref<PanelPopupYesNo> popup = Popups::Ask<PanelPopupYesNo>(
        tag,
        Bind(this,
             [choose](const std::string&, PopupButtonClick click, PopUpBase* dialog) {
                 dialog->ClosePopup(true);
                 choose(click == PopupButtonClick::LeftButtonClick);
             }),
        PanelPopupYesNo::Question{
            .title = Texts::Get("k_POP_TWO_SAVES_TITLE"),
            .info = DescribeSaves("k_POP_TWO_SAVES", servers, GameManager::Manager<PlayerSaveData>()->Data()),
            .left = Texts::Get("k_POP_TWO_SAVES_SERVER"),
            .right = Texts::Get("k_POP_PROFILE_DEVICE"),
            .positive = true,
            .hasCloseButton = false});
    if (!popup) return choose(false);
    popup->restrictBackbutton = true;
    popup->PutOverLoading();
}

/// Offers once to restore a save that another one has replaced, if much was lost by that.
Routine AsyncGameManager::OfferLostSave()
{
    co_await Until([] { return UIManager::GetStateMenu() == UIManager::MenuState::HOME; });
    PlayerSaveData* save = GameManager::Manager<PlayerSaveData>();
    const Json lost = save && save->Loaded() ? save->FindLost() : Json();
    if (lost.IsNull()) co_return;
    Popups::Ask<PanelPopupYesNo>("LOST_SAVE",
                                 Bind(this,
                                      [lost](const std::string&, PopupButtonClick click, PopUpBase* dialog) {
                                          dialog->ClosePopup(true);
                                          ReplacedSaves::MarkAsAsked();
                                          if (click == PopupButtonClick::RightButtonClick)
                                              GameManager::Manager<PlayerSaveData>()->ContinueWithLostSave(lost);
                                      }),
                                 PanelPopupYesNo::Question{.title = Texts::Get("k_POP_LOST_SAVE_TITLE"),
                                                           .info = DescribeSaves("k_POP_LOST_SAVE", lost, save->Data()),
                                                           .positive = true,
                                                           .hasCloseButton = false});
}
