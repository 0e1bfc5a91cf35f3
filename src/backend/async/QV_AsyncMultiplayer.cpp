#include "backend/async/QV_AsyncMultiplayer.h"

#include "backend/QV_Player.h"
#include "backend/async/QV_ServerLayer.h"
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
    SKIPPED(f, matchMakingUsers, currentSession, m_revenge, m_inventoryAskedOn, m_polledFor, leagues, friends);
    SKIPPED(f, clans, clanData, clanFeed, chatHandler, m_chatAsked, bReconnectChatServer);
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
    RegisterInventoryHandlers();
    RegisterVersusHandlers();
    RegisterScoreHandlers();
    leagues.Listen(m_backend);
    friends.Listen(m_backend);
    RegisterMessageHandlers();
    clans.Listen(m_backend);
    clanData.Listen(m_backend);
    clanFeed.Listen(m_backend);
    RegisterChatHandlers();
}

void QV_AsyncMultiplayer::OnDeactivated() { m_backend.Clear(); }

void QV_AsyncMultiplayer::OnFrame()
{
    m_clock.Advance();
    CheckNetwork();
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

/// Forgets the player, since the next object of this class starts with a login.
void QV_AsyncMultiplayer::OnDestroyed()
{
    if (instance != this) return;
    DisconnectChatServer();
    instance = {};
    bIsLoggedIn = bIsNewUser = false;
    ServerClock::now = 0.0;
    savedData.clear();
    ::VXManager::StopNotificationLoop();
    clanFeed.StopClanActivityPolling();
    clanFeed.IsActivitiesPolledOnce = false;
    ::VXManager::User = nullptr;
    QV_ServerLayer::ClearInventory();
}

QV_AsyncMultiplayer::Clan QV_AsyncMultiplayer::PlayersClan()
{
    return Instance() && Instance()->player ? Instance()->player->clan : nullptr;
}

// --- The network

bool QV_AsyncMultiplayer::IsNetworkAvailable() { return QVInternetConnection::IsInternetConnected(); }

static void RaiseNetworkFailure(const ReplyTag& tag)
{
    QV_AsyncMultiplayer::OnNetworkFailureEvent(-10, Texts::Get("k_POP_NETWORK_NULL"), tag);
}

BusyCount::Gate QV_AsyncMultiplayer::InitialCheck(Tag tag, bool bIgnoreRequestCount)
{
    using Kind = BusyCount::Gate::Kind;
    const bool isAvailable = IsNetworkAvailable();
    if (!isAvailable) RaiseNetworkFailure(tag);
    return BusyCount::Gate(!isAvailable ? Kind::Closed : bIgnoreRequestCount ? Kind::Uncounted : Kind::Counted);
}

void QV_AsyncMultiplayer::StartAutoNetworkCheck(int seconds)
{
    m_networkInterval = seconds;
    bNetworkStatus = IsNetworkAvailable();
    if (!bNetworkStatus) RaiseNetworkFailure({});
}

void QV_AsyncMultiplayer::CheckNetwork()
{
    const double now = Time::RealSinceStart();
    if (m_networkInterval < 1 || now - m_networkLookedAt <= m_networkInterval) return;
    m_networkLookedAt = now;
    const bool wasAvailable = std::exchange(bNetworkStatus, IsNetworkAvailable());
    if (bNetworkStatus == wasAvailable) return;
    if (!bNetworkStatus) return RaiseNetworkFailure({});
    OnNetworkSuccessEvent({});
    GetCurrentTime("sync");
}

// --- Failures of any request

std::function<void(const VXException&)> QV_AsyncMultiplayer::FailureHandler(const Failure& event, Tag tag)
{
    return [&event, tag = tag](const VXException& exception) {
        OnFaliure(exception, tag);
        event(exception.err_code, exception.err_str, tag);
    };
}

void QV_AsyncMultiplayer::ListenForFailure(FailureEvent& backends, const Failure& event)
{
    m_backend.Add(backends, this,
                  [&event](const VXException& exception, Tag tag) { FailureHandler(event, tag)(exception); });
}

/// Returns whether a request's address belongs to the player's own account. If that account is locked, the player can't
/// go on; other accounts may be locked, too.
static bool IsAboutPlayer(const std::string& path)
{
    const std::vector<std::string> parts = ::Text::Split(path, "/");
    return QV_AsyncMultiplayer::userName.empty() || std::ranges::any_of(parts, [](const std::string& part) {
               return QV_AsyncMultiplayer::IsMatched(Encoding::FromUrl(part));
           });
}

void QV_AsyncMultiplayer::RegisterErrorHandlers()
{
    ListenForFailure(Events::VXManager::OnNetworkError, OnNetworkFailureEvent);
    m_backend.Add(Events::VXManager::OnServerError, this, [](const VXException& exception, Tag tag) {
        GameLog::Error(::Text::Format("{0} wasn't answered: {1}, {2}", exception.path, exception.err_str,
                                      exception.extra_data["STATUS"].Text()));
        Reports::Record("OnServerError", {{"path", exception.path},
                                          {"tag", tag.Words()},
                                          {"status", exception.extra_data["STATUS"].Text()},
                                          {"date", exception.extra_data["DATE"].Text()}});
        FailureHandler(OnServerErrorEvent, tag)(exception);
    });
    m_backend.Add(Events::VXManager::OnProfileLockedError, this, [](const VXException& exception, Tag tag) {
        if (IsAboutPlayer(exception.path)) OnUserLockedEvent(exception.err_msg, tag);
    });
    m_backend.Add(Events::VXManager::OnServerMaintenanceError, this,
                  [](const VXException& exception, Tag tag) { OnServerUnderMaintenanceEvent(exception.err_msg, tag); });
}
