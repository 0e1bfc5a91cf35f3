// Profiles of the player and of others: fetching, changing, linking and searching.
#include "backend/QV_Login.h"
#include "backend/QV_Player.h"
#include "backend/QV_ProfileScores.h"
#include "backend/QV_User.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/async/QV_ServerLayer.h"
#include "backend/async/UserNameRules.h"
#include "backend/clans/QV_Clan.h"
#include "backend/client/Request.h"
#include "backend/client/VXException.h"
#include "backend/client/VXManager.h"
#include "backend/client/VXUser.h"

using Vantorix::Events::Scores;
using Vantorix::Events::Social;
using Vantorix::Events::UserProfile;

// Fetches, changes, links and searches profiles, and keeps the player in step with the backend's
// record. Most changes go through UpdateProfile, whose tag carries the handlers for its own reply:
// OnProfileUpdatedEvent copies the record to the player and stores the name, and then raises
// OnUpdateProfileSuccessEvent. Renaming, linking and similar methods build on this by adding
// handlers for that event, or for its failure, to the tag. Handlers registered here serve the
// requests that don't bring their own. Requests without a needed player or value end without an
// event.
void QV_AsyncMultiplayer::RegisterProfileHandlers()
{
    m_backend.Add(UserProfile::OnProfileRetrieved, this, &QV_AsyncMultiplayer::OnProfileRetrievedEvent);
    ListenForFailure(UserProfile::OnProfileRetrievalFailed, OnGetProfileFailureEvent);
    m_backend.Add(UserProfile::OnProfileAttrsDeleted, this, [this](const std::shared_ptr<VXUser>&, Tag tag) {
        if (!player) return;
        player->CopyFrom(*currentPlayerUser);
        OnSuccess(tag);
        OnDeleteProfileAttributesSuccessEvent(player, tag);
    });
    ListenForFailure(UserProfile::OnProfileAttrsDeletionFailed, OnDeleteProfileAttributesFailureEvent);

    m_backend.Add(Social::OnTokenUpdateSuccess, this, [](Tag tag) {
        OnSuccess(tag);
        OnSetFacebookTokenSuccessEvent(tag);
    });
    ListenForFailure(Social::OnTokenUpdateFailed, OnSetFacebookTokenFailureEvent);

    // Makes the handler for both updated and fetched scores. `event` is captured by reference and
    // so has to outlive the registration.
    const auto tellScores = [this](auto& event) {
        return [this, &event](const std::shared_ptr<VXUser>& user, VXProfileScores&, Tag tag) {
            QV_ProfileScores scores;
            scores.CopyFrom(*user);
            // Scores of other users are passed on but not kept. For the player, the existing
            // object is assigned to instead of replaced, so pointers to it stay valid.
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

// --- Fetching

void QV_AsyncMultiplayer::GetProfile(Text uName, Tag tag, bool bForced)
{
    // Without a player, a profile can be fetched only if bForced is set.
    if (!player && !bForced) return;
    // With a player, an empty name stands for the player's own account.
    const std::string who = uName.empty() && player ? player->userName : uName;
    if (const BusyCount::Gate gate = InitialCheck(tag)) GetUser(who)->RefreshProfile(tag);
}

void QV_AsyncMultiplayer::OnProfileRetrievedEvent(const std::shared_ptr<VXUser>& user, Tag tag)
{
    const bool isPlayer = player && (user == currentPlayerUser || IsMatched(*user));
    // Has to be read before the profile is taken over, since UpdateFromProfile may change the
    // clan.
    const std::string clanBefore = clans.IsInClan() ? player->clan->id : "";
    if (isPlayer) {
        InitializePlayer(user);
        StoreName();
        clans.UpdateFromProfile(*user, tag);
    }
    OnSuccess(tag);
    OnGetProfileSuccessEvent(isPlayer ? player->CreateUser() : QV_User::Create(*user), tag);
    // Reacts to a new clan after listeners have seen the profile. A change from clan "c5" to "c7"
    // leads to the call; staying in "c5" or leaving it doesn't.
    if (clans.IsInClan() && player->clan->id != clanBefore) clans.OnClanInProfile();
}

// --- Changing

void QV_AsyncMultiplayer::UpdateProfile(const TextMap& attribs, Tag tag)
{
    if (!HasPlayer() || attribs.empty()) return;
    // Copies the tag into the handler, because the answer comes after this method has returned.
    // TakeUsers handlers and the others below do the same.
    const auto take = [this, tag = tag](const std::shared_ptr<VXUser>& user) { OnProfileUpdatedEvent(user, tag); };
    if (const BusyCount::Gate gate = InitialCheck(tag))
        currentPlayerUser->UpdateProfile(
            attribs, tag.When(UserProfile::OnProfileUpdated, Bind(this, take))
                         .When(UserProfile::OnProfileUpdateFailed, FailureHandler(OnUpdateProfileFailureEvent, tag)));
}

/// Returns a tag for a request that changes the profile. If the request fails, `failed` is raised, in addition to the
/// general event for failures.
static ReplyTag WithFailure(QV_AsyncMultiplayer::Failure& failed, const ReplyTag& tag)
{
    // `failed` gets the tag of the caller, not the extended one. It is held by reference, so it
    // must be an event that outlives the request, not a local object.
    return tag.When(QV_AsyncMultiplayer::OnUpdateProfileFailureEvent,
                    [&failed, tag](int code, const std::string& message) { failed(code, message, tag); });
}

void QV_AsyncMultiplayer::UpdateGameData(Tag tag)
{
    TextMap attribs;
    // The prefix keeps game data apart from other attributes: "level" becomes "gameData_level".
    // Without a player or data the map stays empty, and UpdateProfile then sends nothing.
    for (const auto& [key, value] : player ? player->gameData : TextMap()) attribs["gameData_" + key] = value;
    UpdateProfile(attribs, WithFailure(OnUpdateGameDataFailureEvent, tag)
                               .When(OnUpdateProfileSuccessEvent, [tag = tag](const Player& updated) {
                                   OnUpdateGameDataSuccessEvent(updated, tag);
                               }));
}

void QV_AsyncMultiplayer::DeleteProfileAttributes(const std::vector<std::string>& names, Tag tag)
{
    if (!HasPlayer()) return;
    if (const BusyCount::Gate gate = InitialCheck(tag)) currentPlayerUser->DeleteAttrs(names, tag);
}

static std::string WithoutGuest(const std::string& roles)
{
    // Drops empty parts and each copy of the guest role. If that role is written G, "a,G,,b"
    // becomes "a,b". The comparison is exact, so a part with a space around it would stay.
    std::vector<std::string> kept = Text::SplitWithoutEmpty(roles, ",");
    std::erase(kept, EnumText(QV_Role_Type::Guest));
    return Text::Join(kept, ",");
}

void QV_AsyncMultiplayer::UpdateUserName(Text uName, QV_Username_Type uType, Tag tag)
{
    if (!HasPlayer() || uName.empty() || uName == userName) return;
    // Sends the old name along with the new one, since "former_names" must be collected before the
    // player is overwritten. The displayed name is set back to "Default".
    UpdateProfile({{"username", uName},
                   {"prev_username", userName},
                   {"former_names", player->AllUserNames()},
                   {"uType", std::to_string(static_cast<int>(uType))},
                   {"name", uName},
                   {"display_name", "Default"},
                   {"roles", WithoutGuest(player->roles)}},
                  TagForRenaming(uName, tag));
}

ReplyTag QV_AsyncMultiplayer::TagForRenaming(Text uName, Tag tag)
{
    // fetches the profile after a failure, since the change may have been carried out nevertheless
    const auto look = [this](int, Text) { GetProfile({}, {}); };
    // The old name and the guest state are captured now, because OnProfileUpdatedEvent has already
    // replaced them by the time the success handler runs.
    return WithFailure(OnUpdateUserNameFailureEvent, tag)
        .When(OnServerErrorEvent, Bind(this, look))
        .When(OnUpdateProfileSuccessEvent, Bind(this, [this, tag = tag, uName = uName, before = userName,
                                                       wasGuest = player->IsGuest()](const Player&) {
                  // connects to the chat again, so that others can write to the new name
                  if (chatHandler) ReconnectChatServer();
                  OnUpdateUserNameSuccessEvent(uName, before, wasGuest, tag);
                  SendName();
              }));
}

/// Copies the player's displayed name into the profile's attribute "name", by which other players search.
void QV_AsyncMultiplayer::SendName()
{
    // Sends nothing if the names agree. The empty tag carries no further handlers, so this update
    // doesn't lead back to SendName.
    if (HasPlayer() && currentPlayerUser->Attribute("name") != player->name)
        UpdateProfile({{"name", player->name}}, {});
}

void QV_AsyncMultiplayer::UpdateDisplayName(Text displayName, Tag tag)
{
    // SendName waits for the success, as player->name is only refreshed from the backend's record
    // by then.
    UpdateProfile({{"display_name", displayName}},
                  WithFailure(OnUpdateDisplayNameFailureEvent, tag)
                      .When(OnUpdateProfileSuccessEvent, Bind(this, [this, tag = tag](const Player&) {
                                OnUpdateDisplayNameSuccessEvent(tag);
                                SendName();
                            })));
}

/// Stores this device's id in the account `uName` at the backend. That needn't be the current player's account: it may
/// be another one on this device, or the one that the player is about to leave.
void QV_AsyncMultiplayer::UpdateDeviceID(Text deviceID, Text uName, Tag tag)
{
    // Makes its own record instead of calling GetUser, and `succeed` leaves the player alone,
    // because the account may not be the player's. For the same reason no player is required.
    const std::shared_ptr<VXUser> user = VXUser::Make("username", uName);
    const auto succeed = [tag = tag](const std::shared_ptr<VXUser>&) {
        OnSuccess(tag);
        OnUpdateDeviceIDSuccessEvent(tag);
    };
    if (const BusyCount::Gate gate = InitialCheck(tag))
        user->UpdateProfile({{"device_id", deviceID}}, tag.When(UserProfile::OnProfileUpdated, succeed)
                                                           .When(UserProfile::OnProfileUpdateFailed,
                                                                 FailureHandler(OnUpdateDeviceIDFailureEvent, tag)));
}

void QV_AsyncMultiplayer::OnProfileUpdatedEvent(const std::shared_ptr<VXUser>& user, Tag tag)
{
    // The player may have logged out or changed since the request. Such a late answer still counts
    // as a success but mustn't write into the present player.
    if (!player || user != currentPlayerUser) return OnSuccess(tag);
    player->CopyFrom(*user);
    // Comes before the events, so that listeners find the new name already stored.
    StoreName();
    OnSuccess(tag);
    OnUpdateProfileSuccessEvent(player, tag);
}

/// Stores the name that the server has for the player.
void QV_AsyncMultiplayer::StoreName()
{
    userName = player->userName;
    name = player->name;
    // SaveLogin ignores the call if loginType is None. Passing false means that the next login
    // from stored data is checked again.
    SaveLogin(userName, name, loginType, false);
}

// --- Linking

namespace {

/// The keys by which the backend stores a player's accounts at a social network.
struct SocialNames
{
    const char *id, *searchedId, *email, *picUrl;
};

const SocialNames* SocialNamesOf(QV_Login_Type type)
{
    // Static, so the returned pointers stay valid. Apple has the same key for both ids and none
    // for a picture; users of this table must therefore expect a null key.
    static const SocialNames facebook{"FB_ID", "fbid", "FB_Email", "FB_PicUrl"},
        google{"GP_ID", "googleid", "GP_Email", "GP_PicUrl"}, apple{"APPLE_ID", "APPLE_ID", "APPLE_Email", nullptr};
    return type == QV_Login_Type::Facebook ? &facebook
           : type == QV_Login_Type::Google ? &google
           : type == QV_Login_Type::Apple  ? &apple
                                           : nullptr;
}

}

void QV_AsyncMultiplayer::LinkAccount(QV_Login_Type type, const SocialAccount& account, Tag tag)
{
    const SocialNames* names = SocialNamesOf(type);
    if (!HasPlayer() || !names || account.id.empty()) return;
    TextMap attribs = {{names->id, account.id}, {names->searchedId, account.id}};
    const auto add = [&](const char* key, const std::string& value) {
        // Skips keys that the network lacks, and empty values, so that a missing email doesn't
        // erase one stored earlier.
        if (key && !value.empty()) attribs[key] = value;
    };
    add(names->email, account.email);
    add(names->picUrl, account.picUrl);
    // Facebook's names take precedence: another network may set first and last name only while no
    // Facebook account is linked.
    if (type == QV_Login_Type::Facebook || !player->IsFBLinked()) {
        add("first_name", account.firstName);
        add("last_name", account.lastName);
    }
    ReplyTag linking = WithFailure(OnLinkAccountFailureEvent, tag)
                           .When(OnUpdateProfileSuccessEvent, Bind(this, [this, tag = tag, type](const Player&) {
                                     OnLinkAccountSuccessEvent(type, tag);
                                     SendName();
                                 }));
    // A guest becomes a full account in the same request: the user name is derived from the social
    // id and the guest role is removed. The renaming's handlers are added to the link's tag, so
    // one update carries both changes.
    if (player->IsGuest()) {
        const std::string number = UserNameRules::NumberFor(account.id);
        attribs["username"] = number;
        attribs["prev_username"] = player->userName;
        attribs["former_names"] = player->AllUserNames();
        attribs["roles"] = WithoutGuest(player->roles);
        linking = TagForRenaming(number, linking);
    }
    UpdateProfile(attribs, linking);
}

void QV_AsyncMultiplayer::DeLinkSocialAccount(QV_Login_Type type, Tag tag)
{
    const SocialNames* names = SocialNamesOf(type);
    if (!names) return;
    TextMap attribs;
    // Overwrites the keys instead of deleting them: four for Facebook, but two for Apple, whose
    // ids share a key and whose picture key is null. First and last name stay in the profile.
    for (const char* key : {names->id, names->searchedId, names->email, names->picUrl})
        if (key) attribs[key] = "";
    UpdateProfile(attribs, WithFailure(OnDeLinkSocialAccountFailureEvent, tag)
                               .When(OnUpdateProfileSuccessEvent,
                                     [tag = tag](const Player&) { OnDeLinkSocialAccountSuccessEvent(tag); }));
}

void QV_AsyncMultiplayer::LeaveDevice(Tag tag)
{
    if (!HasPlayer()) return;
    // Only asks the backend for the logout; nothing stored on the device is cleared here.
    if (const BusyCount::Gate gate = InitialCheck(tag)) currentPlayerUser->Logout(tag);
}

void QV_AsyncMultiplayer::SetAccessToken(QV_Login_Type type, Text id, Text token, const DateTime& expiry, Tag tag)
{
    // Tokens of other networks are ignored. The answer arrives at the Social handlers registered
    // above.
    if (type != QV_Login_Type::Facebook || id.empty() || token.empty()) return;
    if (const BusyCount::Gate gate = InitialCheck(tag))
        Request(Social::updateToken, {"fb", id}, tag)
            .Add("token", token)
            .Add("expires", expiry.UnixSeconds())
            .Execute();
}

// --- Searching

void QV_AsyncMultiplayer::SearchProfiles(const TextMap& queries, Tag tag)
{
    if (queries.empty()) return;
    const auto take = [tag = tag](const std::vector<std::shared_ptr<VXUser>>& users) {
        std::vector<QV_Login> logins;
        for (const std::shared_ptr<VXUser>& user : users) {
            const std::string game = user->Attribute("qv_game_name");
            // Profiles without a game name are kept, and those of another game are left out.
            const bool isOurs = game.empty() || game == QV_ServerLayer::QV_GameName;
            // Flags that the backend didn't send count as false, so only profiles explicitly
            // marked as deleted or locked are dropped.
            const bool isOpen = !user->deleted.value_or(false) && !user->locked.value_or(false);
            if (isOurs && isOpen) logins.emplace_back().CopyFrom(*user);
        }
        OnSuccess(tag);
        OnSearchProfilesSuccessEvent(logins, tag);
    };
    Search(queries, take, OnSearchProfilesFailureEvent, tag);
}

// Hands the found users to `take` unfiltered; the choice by game and state is made in
// SearchProfiles.
void QV_AsyncMultiplayer::Search(const TextMap& queries, const TakeUsers& take, Failure& failed, Tag tag)
{
    if (const BusyCount::Gate gate = InitialCheck(tag))
        VXUser::Search(queries, searchedFields,
                       tag.When(UserProfile::OnProfileSearchCompleted, take)
                           .When(UserProfile::OnProfileSearchFailed, FailureHandler(failed, tag)));
}

void QV_AsyncMultiplayer::UpdateProfileScores(Text uName, TextMap scores, Text league_id, Tag tag)
{
    // Needs a player even when the scores belong to someone else, as `uName` may name another
    // user.
    if (!player || scores.empty() || uName.empty()) return;
    if (const BusyCount::Gate gate = InitialCheck(tag))
        GetUser(uName)->profile_scores.UpdateScores(QV_ProfileScores::PlainChanges(scores),
                                                    QV_ProfileScores::LeagueOfBackend(league_id), tag);
}

// Needs no player. The answer goes through tellScores, which updates the player's own scores if
// the name is theirs.
void QV_AsyncMultiplayer::GetProfileScores(Text uName, Tag tag)
{
    if (const BusyCount::Gate gate = InitialCheck(tag)) GetUser(uName)->RefreshScores(tag);
}

// The answers to this and to UnRegisterDeviceToken are handled in RegisterMessageHandlers,
// together with the notifications.
void QV_AsyncMultiplayer::RegisterDeviceToken(Text deviceToken, Tag tag)
{
    if (!HasPlayer() || deviceToken.empty()) return;
    if (const BusyCount::Gate gate = InitialCheck(tag))
        VXManager::RegisterDeviceForPushNotifications(*currentPlayerUser, deviceToken, tag);
}

void QV_AsyncMultiplayer::UnRegisterDeviceToken(Tag tag)
{
    if (!HasPlayer()) return;
    if (const BusyCount::Gate gate = InitialCheck(tag))
        VXManager::UnregisterDeviceFromPushNotifications(*currentPlayerUser, tag);
}
