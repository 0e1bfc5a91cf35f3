/*
 * Sets up the connection to the backend from the service settings, the device and remote
 * variables. Init does nothing without a server's address or if a client exists; otherwise it
 * fills in the identity, lets a development build replace it, and then creates the client. Remote
 * variables are read once, while the client is created, so they must have arrived by then. The
 * inventories are separate from this: they are made for a user and dropped again by
 * ClearInventory.
 */
#include "backend/async/QV_ServerLayer.h"

#include "backend/client/VXInventory.h"
#include "backend/client/VXManager.h"
#include "engine/base/program/EngineOptions.h"
#include "engine/data/Text.h"
#include "engine/scene/SceneObject.h"
#include "services/analytics/Reports.h"
#include "services/platform/DeviceInfoManager.h"
#include "services/remotedata/PluginsManager.h"
#include "services/utilities/ServiceSettings.h"

bool QV_ServerLayer::IsEnabled() { return !ServiceSettings::Get().backendUrl.empty(); }

void QV_ServerLayer::Init()
{
    if (!IsEnabled() || VXManager::instance()) return;
    QV_DeviceID = DeviceInfoManager::GetDeviceUniqueIdentifier();
    QV_GameID = PluginsManager::gameId;
    QV_Version = DeviceInfoManager::GetBuildVersion();
    // Comes after the three values have been set, since it overwrites them, and before the client
    // is created.
    if (Engine::isDevelopmentBuild) LoadTestProfile();
    CreateVXManager();
}

void QV_ServerLayer::LoadTestProfile()
{
    // Indices count from 0, so 1 is the second line. A missing or blank line leaves the value from
    // Init: a text of two lines can replace only the device's id.
    const std::vector<std::string> lines = Text::Split(PluginsManager::GetVariableValue("VX_LOAD_TEST_PROFILE"), "\n");
    // VX_LOAD_TEST_PROFILE has several lines: the second is the device's id, the fifth the game's id, the sixth the
    // version. The other lines have the user name, the platform and a version of the save.
    for (auto [line, setting] : {std::pair(1u, &QV_DeviceID), {4u, &QV_GameID}, {5u, &QV_Version}})
        if (const std::string told = line < lines.size() ? Text::Trim(lines[line]) : ""; !told.empty()) *setting = told;
}

/// Creates the backend's client, and reports the server's address. There is no test server to choose: a build knows the
/// address of one backend only, so the remote variable "VX_SHOW_SERVER" has no effect.
void QV_ServerLayer::CreateVXManager()
{
    using enum VXManager::ENVIRONMENT;
    const auto variable = [](const char* name) { return PluginsManager::GetVariableValue(name); };
    const ServiceSettings& settings = ServiceSettings::Get();
    VXManager& client = SceneObject::Create("VXManager").Add<VXManager>();
    client.env = PRODUCTION;
    client.app_id = settings.backendAppId;
    client.secret_key = settings.backendSecretKey;
    client.notification_poll_interval = NotificationPollInterval;
    client.notification_msg_limit = NotificationPollMsgLimit;
    VXManager::SetBaseUrl(PRODUCTION, settings.backendUrl + "/v1/app");
    VXManager::SetBaseUrl(PRODUCTION, variable("VX_PRODUCTION_BASE_URL"));
    // Recorded after both calls of SetBaseUrl, so the report has the address that is in use.
    Reports::Record("OnServerChosen", {{"address", client.BaseURL()}});
    // These are references, so the assignments below change the client's own settings. A variable
    // that isn't a number leaves the present value.
    int& tries = client.connectionSettings.retryCount;
    int& seconds = client.connectionSettings.connectTimeout;
    tries = Text::ToInt(variable("VX_CONNECTION_RETRY_COUNT")).value_or(tries);
    seconds = Text::ToInt(variable("VX_CONNECTION_TIMEOUT")).value_or(seconds);
    VXManager::use_http = variable("VX_USE_HTTP") == "1";
    AutoSyncDuration = Text::ToInt(variable("VX_AUTO_SYNC_DURATION_SEC")).value_or(AutoSyncDuration);
    ClanActivityBeforeSeconds =
        Text::ToInt64(variable("VX_CLAN_ACTIVITY_SEC_BEFORE")).value_or(ClanActivityBeforeSeconds);
    ChatHistoryLimit = Text::ToInt(variable("VX_CHAT_HISTORY_LIMIT")).value_or(ChatHistoryLimit);
    LocalChatHistoryLimit = Text::ToInt(variable("VX_LOCAL_CHAT_HISTORY_LIMIT")).value_or(LocalChatHistoryLimit);
    LocalChatHistoryExpirySeconds =
        Text::ToInt64(variable("VX_LOCAL_CHAT_HISTORY_EXPIRY_SEC")).value_or(LocalChatHistoryExpirySeconds);
    if (const std::string board = variable("VX_AL_GLOBAL_LB_PRODUCTION"); !board.empty()) GlobalLeaderboardId = board;
    // A missing variable leaves the first two features on, as only "0" turns them off. Account
    // transfer is the reverse: only "1" turns it on.
    IsEnabledResetClanRolesCounts = variable("VX_ENABLE_RESET_CLAN_ROLES_COUNTS") != "0";
    IsEnabledUserNameAntiHack = variable("VX_ENABLE_USERNAME_ANTI_HACK") != "0";
    IsEnabledAccountTransfer = variable("VX_ENABLE_ACCOUNT_TRANSFER") == "1";
}

void QV_ServerLayer::InitInventory(const std::shared_ptr<VXUser>& user)
{
    if (!VXGlobalInventory) VXGlobalInventory = std::make_shared<VXInventory>();
    // An existing inventory is kept even if `user` is another one, so ClearInventory must come
    // first when the user changes. Without a user, only the global list is made.
    if (user && !VXPlayerInventory) VXPlayerInventory = std::make_shared<VXUserInventory>(user);
}

void QV_ServerLayer::ClearInventory()
{
    VXGlobalInventory = nullptr;
    VXPlayerInventory = nullptr;
}
