#include "online/AsyncGameManager.h"

#include "backend/QV_Player.h"
#include "backend/UserNames.h"
#include "backend/async/QV_ServerLayer.h"
#include "backend/client/VXManager.h"
#include "core/helpers/BootTimeline.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/Scenes.h"
#include "game/GameManager.h"
#include "online/AsyncUserInventory.h"
#include "online/KeptRequests.h"
#include "player/profile/PlayerProfileData.h"
#include "player/save/PlayerSaveData.h"
#include "services/analytics/Reports.h"
#include "services/platform/HomeServer.h"
#include "services/platform/ServerKeys.h"
#include "services/remotedata/PluginsCloudPref.h"
#include "services/utilities/PlayerPrefsManager.h"

#include <algorithm>

using Backend = QV_AsyncMultiplayer;

// --- The player's name

static const QV_Player* PlayerAtServer()
{
    return Backend::IsInitialized() ? Backend::Instance()->player.get() : nullptr;
}

bool AsyncGameManager::IsGuest()
{
    const QV_Player* player = PlayerAtServer();
    return player ? player->IsUnlinkedGuest() : localUserName.empty();
}

std::string AsyncGameManager::GetUserName()
{
    if (IsGuest()) return Texts::Get("k_POP_LOGIN_GUEST");
    const QV_Player* player = PlayerAtServer();
    return player ? player->name : localUserName;
}

/// Informs the game that the player now has the chosen name, even if the dialog in which the player chose it is closed.
void AsyncGameManager::OnNameChosen()
{
    PlayerSaveData::RefreshProfile();
    OnAsyncUserName(GetUserName());
}

bool AsyncGameManager::UpdateUserName(const std::string& name)
{
    if (!UserNames::IsValid(name)) return false;
    if (PlayerAtServer()) {
        Backend::Instance()->UpdateUserName(name, QV_Username_Type::Custom, "UPDATE_USER_NAME");
        return true;
    }
    if (QV_ServerLayer::IsEnabled() && GetInstance()) {
        GetInstance()->CreateAccount(name, QV_Username_Type::Custom);
        return true;
    }
    localUserName = name;
    OnNameChosen();
    return true;
}

// --- Starting the game

void AsyncGameManager::Describe(Fields& f)
{
    SKIPPED(f, m_listening, m_social, m_notice, m_isAboutNetwork, m_tried, m_awaySince, m_lastTouch);
}

void AsyncGameManager::OnCreated()
{
    _instance = this;
    Scenes::KeepAcrossLoads(Object());
}

void AsyncGameManager::OnStarted()
{
    StartRoutine(OfferLostSave());
    StartRoutine(ShowLostAccount());
    if (!QV_ServerLayer::IsEnabled()) return PlayWithoutAccount();
    m_social = Object().Add<FacebookController>();
    (void)Object().Add<AsyncUserInventory>();
    (void)Object().Add<KeptRequests>();
    ListenToLogin();
    ListenToServer();
    StartRoutine(StayInChat());
    StartRoutine(PollInbox());
    BootTimeline::Mark("server:init_start");
    Backend::Init();
}

void AsyncGameManager::ListenToLogin()
{
    m_listening.Add(Backend::OnAsyncSuccessEvent, this, [this](int64_t, Text) { OnAsyncSuccess(); });
    m_listening.Add(Backend::OnLoginFailureEvent, this, [this](int, Text message, const Json& extra, Text) {
        OnLoginFailure(message, extra, extra["username"].Text(m_tried.empty() ? Backend::userName : m_tried.back()));
    });
    m_listening.Add(PlayerSaveData::OnServerCopyIsOlder, this, &AsyncGameManager::LoadInventory);
    m_listening.Add(Backend::OnGetUserSavedDataFailureEvent, this,
                    [this](int code, Text message, Text) { OnSavedDataFailure(code, message); });
    m_listening.Add(Backend::OnUserInventoryUpdated, this, [this](const QV_UserInventory&, Text) { Complete(); });
    for (auto* failure : {&Backend::OnGlobalInventroyFailureEvent, &Backend::OnUserInventroyFailureEvent})
        m_listening.Add(*failure, this, [this](int, Text, Text) { Complete(); });

    m_listening.Add(Backend::OnCreateLoginSuccessEvent, this,
                    [this](const Backend::Player& player, Text) { OnAccountCreated(player->userName); });
    m_listening.Add(Backend::OnCreateLoginSuccessEvent, this, [](const Backend::Player&, Text) {
        Reports::Record("OnProfileSelect", {{"choice", "Create_New"}});
    });
    m_listening.Add(Backend::OnCreateLoginFailureEvent, this, [this](int, Text message, Text userName) {
        if (message != "E_PROFILE_EXISTS") return OnLoginMessage(Texts::Format("k_POP_LOGIN_FAIL", message));
        // Looks for the account first: it may exist already, if the game ended before it got the server's answer.
        FindProfiles({{"username", userName}, {"device_id", Backend::DeviceID()}}, [this](const Profiles& profiles) {
            profiles.empty() ? OnLoginMessage(Texts::Get("k_POP_LOGIN_FAIL_N"))
                             : OnAccountCreated(profiles.front().userName);
        });
    });
    m_listening.Add(Backend::OnLoginSuccessEvent, this, [](const Backend::Player& player, Text) {
        const PlayersHere::Player here = PlayersHere::Current();
        if (HomeServer::OnLogin(player->vx_id, here.isGuest ? "" : here.id))
            return GameManager::m_instance->StartOver();
        Reports::Record("OnLogIn");
    });
    m_listening.Add(Backend::OnUpdateUserNameSuccessEvent, this, [](Text, Text, bool, Text) {
        OnNameChosen();
        Reports::Record("OnLogIn");
    });
    m_listening.Add(Backend::OnUpdateUserNameFailureEvent, this,
                    [](int, Text, Text) { OnLoginMessage(Texts::Get("k_POP_LOGIN_FAIL_N")); });
    for (auto* refusal : {&Backend::OnSearchProfilesFailureEvent, &Backend::OnLinkAccountFailureEvent})
        m_listening.Add(*refusal, this, [this](int, Text message, Text) {
            OnLoginMessage(Texts::Format("k_POP_LOGIN_FAIL", message));
            ShowServerError(message);
        });
    m_listening.Add(Backend::OnLinkAccountSuccessEvent, this, [this](QV_Login_Type, Text) {
        SendToken({});
        PlayersHere::StoreNetworkId(Backend::Instance()->player->FB_ID, GetUserName());
        OnLoginMessage(Texts::Get("k_POP_LOGIN_FB"));
        OnNameChosen();
    });
}

void AsyncGameManager::OnAsyncSuccess()
{
    constexpr int secondsBetweenLooks = 5;
    Backend& backend = *Backend::Instance();
    backend.StartAutoNetworkCheck(secondsBetweenLooks);
    if (Backend::IsLoginCreated()) return backend.Login({}, QV_Login_Type::None, {});
    if (!GameManager::Manager<PlayerSaveData>()->IsEmpty()) return PlayWithoutAccount();
    // Asks the server for an account of this device, since the save may be gone while the server still knows the
    // device.
    FindProfiles({{"device_id", Backend::DeviceID()}}, [this](const Profiles& profiles) {
        if (GameManager::IsInitializationComplete() || Backend::IsLoginCreated()) return;
        profiles.empty() ? PlayWithoutAccount() : OfferProfile(profiles.back());
    });
}

/// Key of the preference with the name of an account that the server doesn't have any more. It is set when the player
/// has been told, so that the player is told only once.
static constexpr const char* missingKey = "MissingAccount";

/// Called if the login has failed. If no account has that name, or another player's has it, this player may have
/// changed their name on another device.
void AsyncGameManager::OnLoginFailure(Text message, const Json& extra, Text userName)
{
    if (GameManager::IsInitializationComplete()) return;
    if (message != "E_NO_PROFILE" && message != "E_ILLEGAL_LOGIN") return ShowServerError(message);
    const bool isNobody = message == "E_NO_PROFILE";
    if (!isNobody && ServerKeys::UseKnownKey(extra["known"]))
        return Backend::Instance()->Login(userName, QV_Login_Type::UserName, {});
    const bool isSignedOut = extra["has_new_password"].Bool();
    const auto lose = [this, isSignedOut, userName = userName](bool isGone) {
        HomeServer::OnRefusal();
        localUserName.clear();
        if (!isGone) {
            Backend::ResetCache();
            return RemoveAccountHere("k_POP_PROFILE_HEADER",
                                     isSignedOut ? "k_POP_LOGIN_NEW_PASSWORD" : "k_POP_LOGIN_NEW_DEVICE");
        }
        // forgets the login only until the next start, since the server may just have been started with another data
        // folder
        Backend::loginType = QV_Login_Type::None;
        if (PlayerPrefsManager::GetString(missingKey) == userName) return PlayWithoutAccount();
        PlayerPrefsManager::SetString(missingKey, userName);
        RemoveAccountHere("k_LOGIN_ALERT_TITLE", "k_LOGIN_ALERT");
    };
    const PlayersHere::Player here = PlayersHere::Current();
    FindRenamed(here.isGuest ? "" : here.id, userName, [=, this, userName = userName](bool isThere) {
        // true if no account has the player's name, or if only another player's account has it
        const bool isGone = isNobody || (!here.isGuest && !isThere);
        FindRenamed(HomeServer::Account(), userName, [lose, isGone](bool) { lose(isGone); });
    });
}

void AsyncGameManager::FindRenamed(Text accountId, Text formerName, const std::function<void(bool isThere)>& otherwise)
{
    if (accountId.empty()) return otherwise(false);
    FindProfiles({{"vxid", accountId}}, [this, formerName = formerName, otherwise](const Profiles& profiles) {
        const std::string name = profiles.empty() ? "" : profiles.front().userName;
        const bool isRenamed = name != formerName && std::ranges::count(m_tried, name) == 0;
        const bool isWorthIt = !name.empty() && (isRenamed || ServerKeys::UseOldestKey());
        if (!isWorthIt) return otherwise(!profiles.empty());
        m_tried.push_back(name);
        Backend::Instance()->Login(name, QV_Login_Type::UserName, {});
    });
}

/// Removes the account from this device, but keeps the player's save.
void AsyncGameManager::RemoveAccountHere(const std::string& title, Text text)
{
    PluginsCloudPref::DeleteAll(); // also deletes the preferences that belong to the account
    PlayerPrefsManager::SetString(lostKey, title + " " + text);
    PlayWithoutAccount();
}

void AsyncGameManager::OnSavedDataFailure(int code, Text message)
{
    if (GameManager::IsInitializationComplete()) return;
    const bool hasNone = code == -130001 || message == "E_STORAGE_NO_STATE";
    hasNone ? LoadInventory() : ShowServerError(message);
}

void AsyncGameManager::LoadInventory()
{
    if (!GameManager::IsInitializationComplete()) Backend::Instance()->LoadGlobalInventory({});
}

void AsyncGameManager::Complete()
{
    if (GameManager::IsInitializationComplete()) return;
    GameManager::IsLocalProfile = false;
    for (const char* key : {missingKey, lostKey}) PlayerPrefsManager::DeleteKey(key);
    PlayersHere::StoreNetworkId(Backend::Instance()->player->FB_ID, GetUserName());
    if (!IsGuest()) localUserName = GetUserName();
    // loads the player's profile, since it contains values that the servers count
    GameManager::Manager<PlayerProfileData>()->Load(Backend::Instance()->player->extras);
    GameManager::m_instance->OnInitializationCompleted(false);
    BalanceWallet();
    LinkReturnedPlayer();
    VXManager::StartNotificationLoop(false, {});
}

void AsyncGameManager::PlayWithoutAccount()
{
    GameManager::IsLocalProfile = true;
    GameManager::m_instance->OnInitializationCompleted(GameManager::m_instance->m_bFirstLaunch);
}
