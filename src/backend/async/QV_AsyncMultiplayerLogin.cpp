// Creating accounts and logging in. The backend's record of the account becomes the player.
#include "backend/QV_Player.h"
#include "backend/QV_ProfileScores.h"
#include "backend/QV_UserInventory.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/async/QV_ServerLayer.h"
#include "backend/async/QV_SyncInfo.h"
#include "backend/async/UserNameRules.h"
#include "backend/client/Operations.h"
#include "backend/client/VXException.h"
#include "backend/client/VXManager.h"
#include "backend/client/VXUser.h"
#include "core/helpers/Utility.h"
#include "services/platform/Device.h"
#include "services/platform/DeviceInfoManager.h"
#include "services/remotedata/QVCountryUtil.h"
#include "services/utilities/PlayerPrefsManager.h"

using Vantorix::Events::UserProfile;

// Sends requests to create an account or log in, and turns the backend's answers into the player's
// state. The login is kept in the preferences and in userName, name and loginType; Login falls
// back on these when it isn't given a full login. A successful login may still be refused if it
// came from stored data and the device doesn't fit the account. Otherwise the player is filled
// first, then the login and sync info are saved and the inventory and clan updated, and only then
// are listeners told. After that, changed device attributes are sent and saved data is fetched.
static constexpr const char* USER_NAME_MODE = "username"; // the backend's name for accounts with a user name

void QV_AsyncMultiplayer::RegisterLoginHandlers()
{
    m_backend.Add(UserProfile::OnProfileCreated, this, &QV_AsyncMultiplayer::OnProfileCreatedEvent);
    m_backend.Add(UserProfile::OnProfileCreationFailed, this, [](const VXException& exception, Tag tag) {
        OnFaliure(exception, tag);
        OnCreateLoginFailureEvent(exception.err_code, exception.err_str, tag);
    });
    m_backend.Add(UserProfile::OnLoginSucceeded, this, &QV_AsyncMultiplayer::OnLoginSucceededEvent);
    m_backend.Add(UserProfile::OnLoginFailed, this, &QV_AsyncMultiplayer::OnLoginFailedEvent);
}

// --- Stored login

std::string QV_AsyncMultiplayer::DeviceID() { return DeviceInfoManager::GetDeviceUniqueIdentifier(); }

// Asks the preferences, not userName, so it can answer before a login has taken place in this
// session.
bool QV_AsyncMultiplayer::HasAccount()
{
    return QV_ServerLayer::IsEnabled() && !PlayerPrefsManager::GetString("QV_AM_userName").empty();
}

// An empty name or the type None leaves an earlier stored login untouched. The last argument lets
// the next Login skip the check for copied files. The calls after a login or a profile change pass
// false, so this exemption ends with them.
void QV_AsyncMultiplayer::SaveLogin(Text uName, Text dName, QV_Login_Type lType, bool bBypassSoftLoginCheck)
{
    if (uName.empty() || lType == QV_Login_Type::None) return;
    PlayerPrefsManager::SetString("QV_AM_userName", uName);
    PlayerPrefsManager::SetInt("QV_AM_loginType", static_cast<int>(lType));
    PlayerPrefsManager::SetString("QV_AM_name", dName);
    PlayerPrefsManager::SetBool("QV_AM_isChosen", bBypassSoftLoginCheck);
}

void QV_AsyncMultiplayer::ResetCache()
{
    // These must be the same keys that SaveLogin writes; a key added there has to be added here,
    // or it would outlive the reset. The player and currentPlayerUser aren't cleared by this
    // method.
    for (const char* key : {"QV_AM_userName", "QV_AM_loginType", "QV_AM_name", "QV_AM_isChosen"})
        PlayerPrefsManager::DeleteKey(key);
    QV_SyncInfo::Delete();
    userName.clear();
    name.clear();
    loginType = QV_Login_Type::None;
}

bool QV_AsyncMultiplayer::IsMatched(Text uName)
{
    // The player's own IsMatched counts only while the player belongs to the stored userName. If
    // there is no instance or no player, userName alone decides.
    const Player current = Instance() ? Instance()->player : nullptr;
    return UserNameRules::IsMatched(userName, uName) ||
           (current && current->userName == userName && current->IsMatched(uName));
}
bool QV_AsyncMultiplayer::IsMatched(const VXUser& user) { return IsMatched(user.UserName()); }

std::shared_ptr<VXUser> QV_AsyncMultiplayer::GetUser(Text uName) const
{
    // For the player's own name the shared record is returned, not a new one, because reply
    // handlers such as OnProfileUpdatedEvent recognise the player by comparing pointers with
    // currentPlayerUser.
    const bool isPlayer = currentPlayerUser && UserNameRules::IsMatched(currentPlayerUser->UserName(), uName);
    return isPlayer ? currentPlayerUser : VXUser::Make(USER_NAME_MODE, uName);
}

// --- Login and logout

void QV_AsyncMultiplayer::Login(Text uName, QV_Login_Type uLoginType, Tag tag)
{
    // Both arguments are needed for a chosen login. With the name "anna" and the type None, `who`
    // becomes the stored userName, not "anna", and loginType stays as it was.
    const bool isStored = uName.empty() || uLoginType == QV_Login_Type::None;
    const std::string who = isStored ? userName : uName;
    if (!isStored) loginType = uLoginType;
    if (who.empty()) return;
    // If the login comes from this device's files, the server's record must show that they weren't copied from another
    // device. An account that the player has just chosen needs no such check.
    IsSoftLogin = IsMatched(who) && !PlayerPrefsManager::GetBool("QV_AM_isChosen");
    // IsSoftLogin has to be set before this request, since OnLoginSucceededEvent reads it when the
    // answer arrives.
    if (const BusyCount::Gate gate = InitialCheck(tag)) GetUser(who)->Login({}, tag);
}

void QV_AsyncMultiplayer::CreateLogin(const NewLogin& login, Tag tag)
{
    if (login.userName.empty()) return;
    const BusyCount::Gate gate = InitialCheck(tag);
    // Leaves before loginType and bSkipAutoLogin are changed, so a request that the gate refuses
    // has no effect on them.
    if (!gate) return;
    loginType = QV_Login_Type::UserName;
    bSkipAutoLogin = login.skipAutoLogin;
    // Works on a copy, then writes its own keys last, so that a caller's value for "device", for
    // example, is replaced by the real one.
    TextMap attribs = login.attribs;
    attribs["uType"] = std::to_string(static_cast<int>(login.uType));
    attribs["device_id"] = DeviceID();
    attribs["device"] = Device::PlatformName();
    attribs["qv_game_name"] = QV_ServerLayer::QV_GameName;
    VXUser::Create(USER_NAME_MODE, login.userName, attribs, tag);
}

/// Logs in to the account that was just created. Its balances and scores needn't be sent, since the servers count
/// missing ones as 0.
void QV_AsyncMultiplayer::OnProfileCreatedEvent(const std::shared_ptr<VXUser>& user, Tag tag)
{
    bIsNewUser = true;
    // What was kept belongs to an account used earlier on this device. A successful login saves it
    // anew.
    QV_SyncInfo::Delete();
    InitializePlayer(user);
    OnSuccess(tag);
    OnCreateLoginSuccessEvent(player, tag);
    // When the automatic login is skipped, the player exists but bIsLoggedIn isn't set here, and
    // the new name isn't stored yet; both happen in OnLoginSucceededEvent.
    if (!bSkipAutoLogin) Login(player->userName, QV_Login_Type::UserName, tag);
}

/// Whether the device's files were copied from another device.
static bool IsStranger(const VXUser& user)
{
    // A different device id isn't enough by itself: if the sync info still matches the account,
    // the login is accepted, for instance after the device's id has changed.
    return QV_ServerLayer::IsEnabledUserNameAntiHack &&
           user.Attribute("device_id") != QV_AsyncMultiplayer::DeviceID() && !QV_SyncInfo::IsMatched(user);
}

void QV_AsyncMultiplayer::OnLoginSucceededEvent(const std::shared_ptr<VXUser>& user, Tag tag)
{
    // Must come before InitializePlayer, so that a refused account doesn't overwrite the player.
    if (IsSoftLogin && IsStranger(*user)) {
        Json extra = Json::Object();
        // Tells listeners which account was refused, as ResetCache clears userName.
        extra.Set("username", user->Attribute("username"));
        ResetCache();
        // Takes the same path as a failure reported by the backend, so listeners need to handle
        // only one kind of event.
        return OnLoginFailedEvent({-420, "E_ILLEGAL_LOGIN", "Illegal Login Detected!", extra, {}}, tag);
    }
    InitializePlayer(user);
    player->loggedInOn = TimeInSeconds();
    // Keeps the version from before this login. It has to be copied before SendChangedAttributes
    // sends the running version to the profile.
    player->prev_qv_version = player->qv_version;
    bIsLoggedIn = true;
    userName = player->userName;
    name = player->name;
    loginType = QV_Login_Type::UserName;
    SaveLogin(userName, name, loginType, false);
    // Saved after the check above, so that the next login from stored data is compared with this
    // one.
    QV_SyncInfo::Save(*player, TimeInSeconds());
    QV_ServerLayer::InitInventory(user);
    clans.UpdateFromProfile(*user, tag);
    OnSuccess(tag);
    OnLoginSuccessEvent(player, tag);
    if (!player) return; // stops if a listener has logged the player out again
    SendChangedAttributes();
    GetUserSavedData(userName, std::nullopt, {}, tag);
}

void QV_AsyncMultiplayer::OnLoginFailedEvent(const VXException& exception, Tag tag)
{
    OnFaliure(exception, tag);
    OnLoginFailureEvent(exception.err_code, exception.err_str, exception.extra_data, tag);
}

// --- The player

void QV_AsyncMultiplayer::InitializePlayer(const std::shared_ptr<VXUser>& user)
{
    constexpr double secondsOfDay = 86400.0;
    // An existing player object is refilled instead of replaced, so pointers to it that others
    // hold stay current when a profile is fetched again.
    if (!player) player = std::make_shared<QV_Player>();
    currentPlayerUser = user;
    player->CopyFrom(*user);
    player->joined = user->joined;
    const std::optional<DateTime> joined = DateTime::Parse(user->joined, VXManager::DEFAULT_DATE_FORMAT);
    // If the date can't be read, the player counts as having joined now, which gives 0 days.
    player->joinedTimestamp = joined ? joined->UnixSeconds() : TimeInSeconds();
    // Counts full days: 200000 seconds since joining are 2.31 days, so 2. If the join date lies 10
    // seconds ahead of the clock, the result is -1.
    player->joinedDays = std::floor(static_cast<double>(TimeInSeconds() - player->joinedTimestamp) / secondsOfDay);
    // Takes the larger value, so this step doesn't lower the score: a result of -1 leaves a score
    // of 0 as it is.
    player->profileScores->days = std::max(player->profileScores->days, player->joinedDays);
    // Created once and then kept, because this method also runs whenever the player's profile is
    // fetched.
    if (!userInv) userInv = std::make_shared<QV_UserInventory>();
    if (!globalInv) globalInv = std::make_shared<QV_GlobalInventory>();
}

/// Sends what has changed about this device and game since the profile was last written.
void QV_AsyncMultiplayer::SendChangedAttributes()
{
    const std::string language = DeviceInfoManager::GetLanguage(), country = QVCountryUtil::GetCountryCode();
    // Where the device or player has no value, a fallback is sent: the country already known for
    // the player, "0" for the event group, "Default" for the displayed name.
    const std::pair<const char*, std::string> now[] = {
        {"device_id", DeviceID()},
        {"device", Device::PlatformName()},
        {"qv_game_id", QV_ServerLayer::QV_GameID},
        {"qv_device_id", QV_ServerLayer::QV_DeviceID},
        {"qv_version", QV_ServerLayer::QV_Version},
        {"qv_game_name", QV_ServerLayer::QV_GameName},
        {"language", language},
        {"lang", Utility::GetMappedLanguageCode(language)},
        {"country", country.empty() ? player->country : country},
        {"name", player->name},
        {"vxid", player->vx_id},
        {"event_group_id", player->event_group_id.empty() ? "0" : player->event_group_id},
        {"display_name", player->display_name.empty() ? "Default" : player->display_name}};
    // Holds just the entries that differ from the profile, so a login on an unchanged device
    // causes no request.
    TextMap changed;
    for (const auto& [key, value] : now)
        if (currentPlayerUser->Attribute(key) != value) changed[key] = value;
    player->RememberDevice(DeviceID(), TimeInSeconds());
    if (!changed.empty()) UpdateProfile(changed, {});
}
