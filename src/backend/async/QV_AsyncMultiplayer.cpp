#include "backend/async/QV_AsyncMultiplayer.h"

#include "backend/QV_Player.h"
#include "backend/async/QV_ServerLayer.h"
#include "backend/async/TagMarker.h"
#include "backend/clans/QV_Clan.h"
#include "backend/client/Operations.h"
#include "backend/client/VXException.h"
#include "backend/client/VXManager.h"
#include "engine/data/Texts.h"
#include "engine/data/bytes/Encoding.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Time.h"
#include "services/analytics/Reports.h"
#include "services/liveops/QVInternetConnection.h"
#include "services/logging/GameLog.h"
#include "services/remotedata/PluginsManager.h"
#include "services/utilities/PlayerPrefsManager.h"

using namespace Vantorix;

void QV_AsyncMultiplayer::Init()
{
    if (!QV_ServerLayer::IsEnabled()) return OnAsyncFailedEvent(-1, "ASYNC_DISABLED", {});
    if (!Instance())
        SceneObject::Create("QV_AsyncMultiplayer").Add<QV_AsyncMultiplayer>();
    else if (IsTimerInitialized())
        OnAsyncSuccessEvent(TimeInSeconds(), {});
    else
        Instance()->GetCurrentTime({});
}

void QV_AsyncMultiplayer::Describe(Fields& f)
{
    SKIPPED(f, player, currentPlayerUser, IsSaveDataBusy, userInv, globalInv, m_backend, m_clock, m_networkInterval);
    SKIPPED(f, bNetworkStatus, m_networkLookedAt, IsSoftLogin, bSkipAutoLogin, KeyDataLastModified);
    SKIPPED(f, matchMakingUsers, currentSession, m_revenge, m_search, m_inventoryAskedOn, m_polledFor);
    SKIPPED(f, clanList, clanRoles, m_membership, bClanActivityBusy, bForceResetInProgress);
    SKIPPED(f, tempAcceptedRequests, tempRejectedRequests, tempInviteUsers);
    SKIPPED(f, chatHandler, bIsJoining, bReconnectChatServer);
}

void QV_AsyncMultiplayer::OnCreated()
{
    if (instance) return Destroy();
    instance = this;
    Scenes::KeepAcrossLoads(Object());
    QV_ServerLayer::Init();
    m_clock.blockTimeHack = PluginsManager::GetVariableValue("BLOCK_TIME_HACK") == "1";
    userName = PlayerPrefsManager::GetString("QV_AM_userName");
    loginType = static_cast<QV_Login_Type>(PlayerPrefsManager::GetInt("QV_AM_loginType"));
    name = PlayerPrefsManager::GetString("QV_AM_name");
    GetCurrentTime({});
}

void QV_AsyncMultiplayer::OnActivated()
{
    RegisterErrorHandlers();
    RegisterLoginHandlers();
    RegisterProfileHandlers();
    RegisterSaveHandlers();
    RegisterInventoryHandlers();
    RegisterVersusHandlers();
    RegisterScoreHandlers();
    RegisterLeagueHandlers();
    RegisterFriendHandlers();
    RegisterMessageHandlers();
    RegisterClanHandlers();
    RegisterClanMemberHandlers();
    RegisterClanDataHandlers();
    RegisterClanFeedHandlers();
    RegisterChatHandlers();
}

void QV_AsyncMultiplayer::OnDeactivated() { m_backend.Clear(); }

void QV_AsyncMultiplayer::OnFrame()
{
    m_clock.Advance();
    WatchNetwork();
    UpdateChat();
}

void QV_AsyncMultiplayer::OnPause(bool isPaused)
{
    if (bIsLoggedIn) m_clock.OnPause(isPaused);
}

void QV_AsyncMultiplayer::OnQuit()
{
    DisconnectChatServer();
    bIsLoggedIn = false;
}

/// The next one begins with a login.
void QV_AsyncMultiplayer::OnDestroyed()
{
    if (instance != this) return;
    DisconnectChatServer();
    instance = {};
    bIsLoggedIn = bIsNewUser = false;
    ServerClock::now = 0.0;
    savedData.clear();
    ::VXManager::StopNotificationLoop();
    StopClanActivityPolling();
    IsActivitiesPolledOnce = false;
    ::VXManager::User = nullptr;
    QV_ServerLayer::ClearInventory();
}

// --- The network

bool QV_AsyncMultiplayer::IsNetworkAvailable() { return QVInternetConnection::IsInternetConnected(); }

static void TellOfNoNetwork(const std::string& tag)
{
    QV_AsyncMultiplayer::OnNetworkFailureEvent(-10, Texts::Get("k_POP_NETWORK_NULL"), tag);
}

BusyCount::Gate QV_AsyncMultiplayer::InitialCheck(Text tag, bool bIgnoreRequestCount)
{
    using Kind = BusyCount::Gate::Kind;
    const bool isAvailable = IsNetworkAvailable();
    if (!isAvailable) TellOfNoNetwork(Instance() ? Instance()->ResetOnError(tag) : tag);
    return BusyCount::Gate(!isAvailable ? Kind::Closed : bIgnoreRequestCount ? Kind::Uncounted : Kind::Counted);
}

void QV_AsyncMultiplayer::StartAutoNetworkCheck(int seconds)
{
    m_networkInterval = seconds;
    bNetworkStatus = IsNetworkAvailable();
    if (!bNetworkStatus) TellOfNoNetwork({});
}

void QV_AsyncMultiplayer::WatchNetwork()
{
    const double now = Time::RealSinceStart();
    if (m_networkInterval < 1 || now - m_networkLookedAt <= m_networkInterval) return;
    m_networkLookedAt = now;
    const bool wasAvailable = std::exchange(bNetworkStatus, IsNetworkAvailable());
    if (bNetworkStatus == wasAvailable) return;
    if (!bNetworkStatus) return TellOfNoNetwork({});
    OnNetworkSuccessEvent({});
    GetCurrentTime("sync");
}

// --- What goes wrong with any request

void QV_AsyncMultiplayer::ListenForFailure(FailureEvent& backends, Failure& event)
{
    m_backend.Add(backends, this, [this, &event](const VXException& exception, Text tag) {
        const std::string callers = ResetOnError(tag);
        OnFaliure(exception, callers);
        event(exception.err_code, exception.err_str, callers);
    });
}

/// Whoever looks at somebody whose account is locked may go on.
static bool IsAboutPlayer(const std::string& path)
{
    const std::vector<std::string> parts = ::Text::Split(path, "/");
    return QV_AsyncMultiplayer::userName.empty() || std::ranges::any_of(parts, [](const std::string& part) {
               return QV_AsyncMultiplayer::IsMatched(Encoding::FromUrl(part));
           });
}

void QV_AsyncMultiplayer::RegisterErrorHandlers()
{
    m_backend.Add(Events::VXManager::OnNetworkError, this, [this](const VXException& exception, Text tag) {
        const std::string callers = ResetOnError(tag);
        OnFaliure(exception, callers);
        OnNetworkFailureEvent(exception.err_code, exception.err_str, callers);
    });
    m_backend.Add(Events::VXManager::OnServerError, this, [this](const VXException& exception, Text tag) {
        const std::string callers = ResetOnError(tag);
        GameLog::Error(::Text::Format("{0} wasn't answered: {1}, {2}", exception.path, exception.err_str,
                                      exception.extra_data["STATUS"].Text()));
        Reports::Tell("OnServerError", {{"path", exception.path},
                                        {"tag", callers},
                                        {"status", exception.extra_data["STATUS"].Text()},
                                        {"date", exception.extra_data["DATE"].Text()}});
        OnFaliure(exception, callers);
        OnServerErrorEvent(exception.err_code, exception.err_str, callers);
    });
    m_backend.Add(Events::VXManager::OnProfileLockedError, this, [](const VXException& exception, Text tag) {
        if (IsAboutPlayer(exception.path)) OnUserLockedEvent(exception.err_msg, tag);
    });
    m_backend.Add(Events::VXManager::OnServerMaintenanceError, this, [](const VXException& exception, Text tag) {
        OnServerUnderMaintenanceEvent(exception.err_msg, tag);
    });
}

/// What was under way isn't any more. Returns the tag that the caller knows.
std::string QV_AsyncMultiplayer::ResetOnError(std::string tag)
{
    if (player && player->clan) player->clan->requests.bIsBusy = false;
    bClanActivityBusy = bForceResetInProgress = false;
    for (const TagMarker& marker : {TagMarkers::NewUserName, TagMarkers::LinkAccount, TagMarkers::OldOwnersRole})
        (void)marker.CutFrom(tag);
    for (const TagMarker& marker :
         {TagMarkers::SearchUsers, TagMarkers::ClanInfoWithMembers, TagMarkers::AutoJoinProfile,
          TagMarkers::ForceResetClan, TagMarkers::DeviceID, TagMarkers::UnlinkAccount, TagMarkers::UserSaveDataChanged,
          TagMarkers::ExistingEvents, TagMarkers::ClanProfileScores, TagMarkers::GameData, TagMarkers::DisplayName,
          TagMarkers::ItemRequest})
        (void)marker.TakeFrom(tag);
    if (TagMarkers::Revenge.TakeFrom(tag)) {
        m_revenge = nullptr;
        OnOpponentSelectedFailureEvent(0, "E_NO_PROFILE", tag);
    }
    if (TagMarkers::SaveWritten.TakeFrom(tag)) IsSaveDataBusy = false;
    if (TagMarkers::JoinChat.TakeFrom(tag)) bIsJoining = false;
    for (const TagMarker& marker :
         {TagMarkers::ClanSaveDataKeysPrefix, TagMarkers::ClanUpdateSaveDataKeysPrefix, TagMarkers::ClanLockKey})
        if (marker.IsIn(tag)) tag = marker.CutFrom(tag);
    return tag;
}
