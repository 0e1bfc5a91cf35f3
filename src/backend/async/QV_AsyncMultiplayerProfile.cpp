// The player's profile and those of others: fetched, changed, linked and found.
#include "backend/QV_Login.h"
#include "backend/QV_Player.h"
#include "backend/QV_ProfileScores.h"
#include "backend/QV_User.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/async/QV_ServerLayer.h"
#include "backend/async/TagMarker.h"
#include "backend/client/Request.h"
#include "backend/client/VXException.h"
#include "backend/client/VXManager.h"
#include "backend/client/VXUser.h"

using Vantorix::Events::Scores;
using Vantorix::Events::Social;
using Vantorix::Events::UserProfile;

void QV_AsyncMultiplayer::RegisterProfileHandlers()
{
    m_backend.Add(UserProfile::OnProfileRetrieved, this, &QV_AsyncMultiplayer::OnProfileRetrievedEvent);
    ListenForFailure(UserProfile::OnProfileRetrievalFailed, OnGetProfileFailureEvent);
    m_backend.Add(UserProfile::OnProfileUpdated, this, &QV_AsyncMultiplayer::OnProfileUpdatedEvent);
    m_backend.Add(UserProfile::OnProfileUpdateFailed, this, &QV_AsyncMultiplayer::OnProfileUpdateFailedEvent);
    m_backend.Add(UserProfile::OnProfileAttrsDeleted, this, [this](const std::shared_ptr<VXUser>&, Text tag) {
        if (!player) return;
        player->CopyFrom(*currentPlayerUser);
        OnSuccess(tag);
        OnDeleteProfileAttributesSuccessEvent(player, tag);
    });
    ListenForFailure(UserProfile::OnProfileAttrsDeletionFailed, OnDeleteProfileAttributesFailureEvent);

    m_backend.Add(Social::OnTokenUpdateSuccess, this, [](Text tag) {
        OnSuccess(tag);
        OnSetFacebookTokenSuccessEvent(tag);
    });
    ListenForFailure(Social::OnTokenUpdateFailed, OnSetFacebookTokenFailureEvent);
    m_backend.Add(UserProfile::OnProfileSearchCompleted, this,
                  [this](const std::vector<std::shared_ptr<VXUser>>& users, std::string tag) {
                      if (TagMarkers::SearchUsers.TakeFrom(tag)) return OnUsersFound(users, tag);
                      std::vector<QV_Login> logins;
                      for (const std::shared_ptr<VXUser>& user : users) {
                          const std::string game = user->Attribute("qv_game_name");
                          const bool isOurs = game.empty() || game == QV_ServerLayer::QV_GameName;
                          const bool isOpen = !user->deleted.value_or(false) && !user->locked.value_or(false);
                          if (isOurs && isOpen) logins.emplace_back().CopyFrom(*user);
                      }
                      OnSuccess(tag);
                      OnSearchProfilesSuccessEvent(logins, tag);
                  });
    m_backend.Add(UserProfile::OnProfileSearchFailed, this, [this](const VXException& exception, Text tag) {
        const bool isForUsers = TagMarkers::SearchUsers.IsIn(tag);
        const std::string callers = ResetOnError(tag);
        OnFaliure(exception, callers);
        (isForUsers ? OnSearchUsersFailureEvent : OnSearchProfilesFailureEvent)(exception.err_code, exception.err_str,
                                                                                callers);
    });

    const auto tellScores = [this](auto& event) {
        return [this, &event](const std::shared_ptr<VXUser>& user, VXProfileScores&, Text tag) {
            QV_ProfileScores scores;
            scores.CopyFrom(*user);
            if (player && IsMatched(*user)) *player->profileScores = scores;
            OnSuccess(tag);
            event(scores, tag);
        };
    };
    m_backend.Add(Scores::OnProfileScoresUpdated, this, tellScores(OnUpdateProfileScoresSuccessEvent));
    ListenForFailure(Scores::OnProfileScoreUpdateFailed, OnUpdateProfileScoresFailureEvent);
    m_backend.Add(Scores::OnProfileScoresRetrieved, this, tellScores(OnGetProfileScoresSuccessEvent));
    ListenForFailure(Scores::OnProfileScoresRetrievalFailed, OnGetProfileScoresFailureEvent);
}

// --- Fetched

void QV_AsyncMultiplayer::GetProfile(Text uName, Text tag, bool bForced)
{
    if (!player && !bForced) return;
    const std::string who = uName.empty() && player ? player->userName : uName;
    if (const BusyCount::Gate gate = InitialCheck(tag)) GetUser(who)->RefreshProfile(tag);
}

void QV_AsyncMultiplayer::OnProfileRetrievedEvent(const std::shared_ptr<VXUser>& user, std::string tag)
{
    const bool isSecondLook = TagMarkers::ForceResetClan.TakeFrom(tag);
    const bool hasJustJoined = TagMarkers::AutoJoinProfile.TakeFrom(tag);
    const bool isPlayer = player && IsMatched(*user);
    if (isPlayer) {
        InitializePlayer(user);
        m_membership.FollowProfile(*user, tag);
    }
    OnSuccess(tag);
    if (isPlayer) LookAtMembers(isSecondLook, hasJustJoined, tag);
    OnGetProfileSuccessEvent(isPlayer ? player->CreateUser() : QV_User::Create(*user), tag);
}

// --- Changed

void QV_AsyncMultiplayer::UpdateProfile(const TextMap& attribs, Text tag)
{
    if (!HasPlayer() || attribs.empty()) return;
    const BusyCount::Gate gate = InitialCheck(tag);
    if (!gate) return; // nothing of it goes along with a later update
    for (const auto& [key, value] : attribs) currentPlayerUser->SetAttribute(key, value);
    currentPlayerUser->UpdateProfile(tag);
}

void QV_AsyncMultiplayer::UpdateGameData(Text tag)
{
    TextMap attribs;
    for (const auto& [key, value] : player ? player->gameData : TextMap()) attribs["gameData_" + key] = value;
    UpdateProfile(attribs, TagMarkers::GameData.Before(tag));
}

void QV_AsyncMultiplayer::DeleteProfileAttributes(const std::vector<std::string>& names, Text tag)
{
    if (!HasPlayer()) return;
    if (const BusyCount::Gate gate = InitialCheck(tag)) currentPlayerUser->DeleteAttrs(names, tag);
}

static std::string WithoutGuest(const std::string& roles)
{
    std::vector<std::string> kept = Text::SplitWithoutEmpty(roles, ",");
    std::erase(kept, EnumText(QV_Role_Type::Guest));
    return Text::Join(kept, ",");
}

void QV_AsyncMultiplayer::UpdateUserName(Text uName, QV_Username_Type uType, Text tag)
{
    if (!HasPlayer() || uName.empty() || uName == userName) return;
    UpdateProfile({{"username", uName},
                   {"prev_username", userName},
                   {"uType", std::to_string(static_cast<int>(uType))},
                   {"name", uName},
                   {"display_name", "Default"},
                   {"roles", WithoutGuest(player->roles)}},
                  tag + TagMarkers::NewUserName.Before(uName));
}

void QV_AsyncMultiplayer::UpdateDisplayName(Text displayName, Text tag)
{
    UpdateProfile({{"display_name", displayName}}, TagMarkers::DisplayName.Before(tag));
}

/// Another account of this device may give it up.
void QV_AsyncMultiplayer::UpdateDeviceID(Text deviceID, Text uName, Text tag)
{
    const std::shared_ptr<VXUser> user = GetUser(uName);
    user->SetAttribute("device_id", deviceID);
    if (const BusyCount::Gate gate = InitialCheck(tag)) user->UpdateProfile(TagMarkers::DeviceID.Before(tag));
}

void QV_AsyncMultiplayer::OnProfileUpdatedEvent(const std::shared_ptr<VXUser>& user, Text sent)
{
    std::string tag = sent;
    if (TagMarkers::DeviceID.TakeFrom(tag)) {
        OnSuccess(tag);
        return OnUpdateDeviceIDSuccessEvent(tag);
    }
    if (!player || user != currentPlayerUser) return OnSuccess(tag);
    const std::string newName = TagMarkers::NewUserName.CutFrom(tag);
    const std::string linked = TagMarkers::LinkAccount.CutFrom(tag);
    const bool isUnlinked = TagMarkers::UnlinkAccount.TakeFrom(tag), isOfGame = TagMarkers::GameData.TakeFrom(tag);
    const bool isShownOtherwise = TagMarkers::DisplayName.TakeFrom(tag);
    const std::string before = userName;
    const bool wasGuest = player->IsGuest();
    player->CopyFrom(*user);
    userName = player->userName;
    name = player->name;
    SaveLogin(userName, name, loginType, false);
    OnSuccess(tag);
    OnUpdateProfileSuccessEvent(player, tag);
    if (!newName.empty()) {
        if (chatHandler) ReconnectChatServer(); // others write to him by his new name
        OnUpdateUserNameSuccessEvent(newName, before, wasGuest, tag);
    }
    if (!linked.empty()) OnLinkAccountSuccessEvent(EnumFrom<QV_Login_Type>(linked).value_or(loginType), tag);
    if (isUnlinked) OnDeLinkSocialAccountSuccessEvent(tag);
    if (isOfGame) OnUpdateGameDataSuccessEvent(player, tag);
    if (isShownOtherwise) OnUpdateDisplayNameSuccessEvent(tag);
    const bool isCalledOtherwise = !newName.empty() || !linked.empty() || isShownOtherwise;
    if (isCalledOtherwise && player && user->Attribute("name") != player->name)
        UpdateProfile({{"name", player->name}}, {}); // he is searched for by it
}

void QV_AsyncMultiplayer::OnProfileUpdateFailedEvent(const VXException& exception, Text sent)
{
    std::string tag = sent;
    const auto tell = [&](const Failure& event) { event(exception.err_code, exception.err_str, tag); };
    const bool isOfDevice = TagMarkers::DeviceID.TakeFrom(tag);
    const bool isRenamed = !TagMarkers::NewUserName.CutFrom(tag).empty();
    const bool isLinked = !TagMarkers::LinkAccount.CutFrom(tag).empty();
    const bool isUnlinked = TagMarkers::UnlinkAccount.TakeFrom(tag), isOfGame = TagMarkers::GameData.TakeFrom(tag);
    const bool isShownOtherwise = TagMarkers::DisplayName.TakeFrom(tag);
    OnFaliure(exception, tag);
    if (!isOfDevice && player) {
        currentPlayerUser->ForgetChanges(); // else they would be refused again with whatever changes next
        GetProfile({}, {});
    }
    tell(isOfDevice ? OnUpdateDeviceIDFailureEvent : OnUpdateProfileFailureEvent);
    if (isRenamed) tell(OnUpdateUserNameFailureEvent);
    if (isLinked) tell(OnLinkAccountFailureEvent);
    if (isUnlinked) tell(OnDeLinkSocialAccountFailureEvent);
    if (isOfGame) tell(OnUpdateGameDataFailureEvent);
    if (isShownOtherwise) tell(OnUpdateDisplayNameFailureEvent);
}

// --- Linked

namespace {

/// What the backend calls an account of a social network.
struct SocialNames
{
    const char *id, *searchedId, *email, *picUrl;
};

const SocialNames* SocialNamesOf(QV_Login_Type type)
{
    static const SocialNames facebook{"FB_ID", "fbid", "FB_Email", "FB_PicUrl"},
        google{"GP_ID", "googleid", "GP_Email", "GP_PicUrl"}, apple{"APPLE_ID", "APPLE_ID", "APPLE_Email", nullptr};
    return type == QV_Login_Type::Facebook ? &facebook
           : type == QV_Login_Type::Google ? &google
           : type == QV_Login_Type::Apple  ? &apple
                                           : nullptr;
}

}

void QV_AsyncMultiplayer::LinkAccount(QV_Login_Type type, const SocialAccount& account, Text tag)
{
    const SocialNames* names = SocialNamesOf(type);
    if (!HasPlayer() || !names || account.id.empty()) return;
    TextMap attribs = {{names->id, account.id}, {names->searchedId, account.id}};
    const auto add = [&](const char* key, const std::string& value) {
        if (key && !value.empty()) attribs[key] = value;
    };
    add(names->email, account.email);
    add(names->picUrl, account.picUrl);
    if (type == QV_Login_Type::Facebook || !player->IsFBLinked()) {
        add("first_name", account.firstName);
        add("last_name", account.lastName);
    }
    std::string marked = tag + TagMarkers::LinkAccount.Before(EnumText(type));
    if (player->IsGuest()) {
        attribs["username"] = account.id;
        attribs["prev_username"] = player->userName;
        attribs["roles"] = WithoutGuest(player->roles);
        marked = tag + TagMarkers::LinkAccount.Before(EnumText(type)) + TagMarkers::NewUserName.Before(account.id);
    }
    UpdateProfile(attribs, marked);
}

void QV_AsyncMultiplayer::DeLinkSocialAccount(QV_Login_Type type, Text tag)
{
    const SocialNames* names = SocialNamesOf(type);
    if (!names) return;
    TextMap attribs;
    for (const char* key : {names->id, names->searchedId, names->email, names->picUrl})
        if (key) attribs[key] = "";
    UpdateProfile(attribs, TagMarkers::UnlinkAccount.Before(tag));
}

void QV_AsyncMultiplayer::SetAccessToken(QV_Login_Type type, Text id, Text token, const DateTime& expiry, Text tag)
{
    if (type != QV_Login_Type::Facebook || id.empty() || token.empty()) return;
    if (const BusyCount::Gate gate = InitialCheck(tag))
        Request(Social::updateToken, {"fb", id}, tag)
            .Add("token", token)
            .Add("expires", expiry.UnixSeconds())
            .Execute();
}

// --- Found

void QV_AsyncMultiplayer::SearchProfiles(const TextMap& queries, Text tag)
{
    if (queries.empty()) return;
    if (const BusyCount::Gate gate = InitialCheck(tag)) VXUser::Search(queries, searchedFields, tag);
}

QV_AsyncMultiplayer::TextMap QV_AsyncMultiplayer::PlainChanges(TextMap scores)
{
    for (auto& [name, change] : scores)
        if (change.starts_with("--") || change.starts_with("++")) change.erase(0, 1);
    return scores;
}

std::string QV_AsyncMultiplayer::LeagueOfBackend(Text league_id)
{
    return league_id.starts_with("QV") ? "" : league_id;
}

void QV_AsyncMultiplayer::UpdateProfileScores(Text uName, TextMap scores, Text league_id, Text tag)
{
    if (!player || scores.empty() || uName.empty()) return;
    if (const BusyCount::Gate gate = InitialCheck(tag))
        GetUser(uName)->profile_scores.UpdateScores(PlainChanges(scores), LeagueOfBackend(league_id), tag);
}

void QV_AsyncMultiplayer::GetProfileScores(Text uName, Text tag)
{
    if (const BusyCount::Gate gate = InitialCheck(tag)) GetUser(uName)->RefreshScores(tag);
}

void QV_AsyncMultiplayer::RegisterDeviceToken(Text deviceToken, Text tag)
{
    if (!HasPlayer() || deviceToken.empty()) return;
    if (const BusyCount::Gate gate = InitialCheck(tag))
        VXManager::RegisterDeviceForPushNotifications(*currentPlayerUser, deviceToken, tag);
}

void QV_AsyncMultiplayer::UnRegisterDeviceToken(Text tag)
{
    if (!HasPlayer()) return;
    if (const BusyCount::Gate gate = InitialCheck(tag))
        VXManager::UnregisterDeviceFromPushNotifications(*currentPlayerUser, tag);
}
