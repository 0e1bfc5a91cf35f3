/*
 * Keeps users' records and the set of muted users under their current user names, so that a mute
 * outlasts a change of name. Ban and Unban change the set at once, note the change in m_changes
 * and set m_readAt. Update then fetches the stored list, ReceiveBanned applies the noted changes
 * to it, and SaveBanned writes the result if it differs. ReceiveUser can move a mute to a new
 * name, which starts the same round. Update has to be called regularly, since m_readAt takes
 * effect only there.
 */
#include "backend/chat/ChatPeople.h"

#include "backend/QV_User.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/chat/ChatNames.h"
#include "backend/client/Operations.h"
#include "backend/client/VXAppState.h"
#include "backend/client/VXException.h"
#include "backend/client/VXManager.h"
#include "backend/client/VXUser.h"
#include "engine/data/Text.h"
#include "engine/scene/Time.h"

#include <algorithm>

using Backend = QV_AsyncMultiplayer;

// key of the list of muted users in the player's saved data, and the separator between their names
static constexpr const char *bannedKey = "ChatBanList", *separator = "$";

static std::set<std::string> NamesIn(const std::string& list)
{
    std::set<std::string> names;
    for (const std::string& nick : ::Text::SplitWithoutEmpty(list, separator)) names.insert(ChatNames::NickName(nick));
    return names;
}

ChatPeople::ChatPeople() : m_banned(NamesIn(Backend::savedData[bannedKey])) {}

// --- Known users

/// Requests a user's record. This is a search, because asking for the profile of a deleted account would be an error.
void ChatPeople::RequestUser(Text userName)
{
    using Vantorix::Events::UserProfile;
    if (!m_asked.insert(userName).second) return;
    const auto take = [this](const std::vector<std::shared_ptr<VXUser>>& found) {
        for (const std::shared_ptr<VXUser>& user : found) ReceiveUser(QV_User::Create(*user));
    };
    // Copies the name, since the reference may no longer be valid when the answer arrives.
    const auto fail = [this, userName = std::string(userName)] {
        m_asked.erase(userName);
        // Reading the muted list leads to ReceiveBanned, which requests the muted users again. A
        // read that is already planned keeps its time.
        if (m_readAt == 0.0) m_readAt = Time::UnscaledNow() + VXAppState::pauseAfterLoss;
    };
    VXUser::Search(
        {{"username", "=" + userName}}, {},
        ReplyTag("TALKS_WITH").Either(UserProfile::OnProfileSearchCompleted, Bind(this, take), Bind(this, fail)));
}

void ChatPeople::RequestUsersAgain()
{
    m_asked.clear();
    // Loops over a copy, because ReceiveUser changes m_banned.
    for (const std::string& name : std::set(m_banned)) RequestUser(name);
    m_readAt = Time::UnscaledNow();
}

void ChatPeople::ReceiveUser(const User& user)
{
    if (user->userName.empty()) return;
    std::erase_if(m_known, [&](const User& known) { return user->IsMatched(known->userName); });
    m_known.push_back(user);
    // Has to be checked before the mute moves. If "user-Oak-" is muted and the record names that
    // user "user-Elm-" now, the new name isn't in the set yet but is afterwards, so the list is
    // saved and the event raised.
    const bool isKnownAsBanned = m_banned.contains(user->userName);
    if (std::erase_if(m_banned, [&](Text name) { return user->IsMatched(name); }) > 0) m_banned.insert(user->userName);
    if (!isKnownAsBanned && m_banned.contains(user->userName)) {
        m_readAt = Time::UnscaledNow();
        OnBannedOneReturned(user->userName);
    }
    if (!user->formerNames.empty()) OnRenamed(user);
}

ChatPeople::User ChatPeople::Find(Text userName) const
{
    const auto known = std::ranges::find_if(m_known, [&](const User& user) { return user->IsMatched(userName); });
    return known == m_known.end() ? nullptr : *known;
}

std::string ChatPeople::CurrentName(Text userName) const
{
    // A user without a fetched record keeps the given name.
    const User user = Find(userName);
    return user ? user->userName : userName;
}

// --- Muted users

bool ChatPeople::IsBanned(Text userName) const { return HasBanned() && m_banned.contains(CurrentName(userName)); }

bool ChatPeople::Ban(Text userName)
{
    const std::string name = CurrentName(userName);
    if (!m_banned.insert(name).second) return false;
    m_changes[name] = true;
    m_readAt = Time::UnscaledNow();
    m_asked.erase(userName); // lets the user's record be requested again, since the name may have changed
    RequestUser(userName);
    return true;
}

bool ChatPeople::Unban(Text userName)
{
    const std::string name = CurrentName(userName);
    if (m_banned.erase(name) == 0) return false;
    m_changes[name] = false;
    m_readAt = Time::UnscaledNow();
    return true;
}

/// Reads the list of muted users again, since another device of the player may have changed it.
void ChatPeople::ReadBanned()
{
    using Stored = Vantorix::Events::Storage;
    // Cleared first, so that a failure below can plan the next attempt.
    m_readAt = 0.0;
    if (!Backend::IsInitialized()) return;
    const auto take = [this](const auto&, Text, const VXAppState& state) {
        const VXAppStateEntry* list = state.Find(bannedKey);
        ReceiveBanned(NamesIn(list ? list->value : ""));
    };
    // Becomes true if the backend has nothing stored for the player. That counts as an empty list,
    // so the first mute can still be saved.
    const auto hasNone = std::make_shared<bool>(false);
    const auto fail = [this, hasNone] {
        *hasNone ? ReceiveBanned({}) : (void)(m_readAt = Time::UnscaledNow() + VXAppState::pauseAfterLoss);
    };
    ::VXManager::FetchAppState(Backend::Instance()->currentPlayerUser, "latest", std::vector<std::string>{bannedKey},
                               m_keeping.Begin(bannedKey)
                                   .Either(Stored::OnStateRetrieved, Bind(this, take), Bind(this, fail))
                                   .When(Stored::OnStateRetrievalFailed, [hasNone](const VXException& why) {
                                       *hasNone = why.err_str == "E_STORAGE_NO_STATE";
                                   }));
}

void ChatPeople::ReceiveBanned(const std::set<std::string>& kept)
{
    std::set<std::string> banned;
    for (const std::string& name : kept) banned.insert(CurrentName(name));
    // The player's unsaved changes win over the stored list: with Oak and Elm stored, Elm unmuted
    // and Ash muted here, the result is Ash and Oak.
    for (const auto& [name, isBanned] : m_changes)
        isBanned ? (void)banned.insert(CurrentName(name)) : (void)banned.erase(CurrentName(name));
    m_banned = std::move(banned);
    for (const std::string& name : std::set(m_banned)) RequestUser(name);
    // Equal sets mean that the stored list has all changes already. A name that was replaced by a
    // newer one also makes them differ.
    m_banned == kept ? m_changes.clear() : SaveBanned();
}

void ChatPeople::SaveBanned()
{
    if (!Backend::Instance()) return;
    std::vector<std::string> nicks;
    for (const std::string& name : m_banned) nicks.push_back(ChatNames::IrcNickName(name));
    // Empties m_changes when sending, so that it collects only what the player changes during the
    // request.
    const auto fail = [this, sent = std::exchange(m_changes, {})] {
        // keeps newer changes of the same users, which were made during the failed request
        m_changes.insert(sent.begin(), sent.end());
        // Plans a read instead of another save, so that the changes are applied to the list as it
        // is stored by then.
        m_readAt = Time::UnscaledNow() + VXAppState::pauseAfterLoss;
    };
    Backend::Instance()->UpdatePlayerSavedData(
        {{bannedKey, ::Text::Join(nicks, separator)}}, true,
        m_keeping.Begin(bannedKey).Either(
            Backend::OnUpdatePlayerSavedDataSuccessEvent, [](const auto&...) {}, Bind(this, fail)));
}

void ChatPeople::Update()
{
    if (m_readAt > 0.0 && Time::UnscaledNow() >= m_readAt && !m_keeping) ReadBanned();
}

void ChatPeople::SaveChanges()
{
    // Writes the set as it stands, without fetching the stored list first.
    if (!m_changes.empty()) SaveBanned();
}
