#include "backend/chat/ChatPeople.h"

#include "backend/QV_User.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/chat/ChatNames.h"
#include "backend/client/Operations.h"
#include "backend/client/VXUser.h"
#include "engine/data/Text.h"
#include "engine/scene/Time.h"

#include <algorithm>

using Backend = QV_AsyncMultiplayer;

static constexpr const char *bannedKey = "ChatBanList", *separator = "$"; // in his saved data

ChatPeople::ChatPeople()
{
    for (const std::string& nick : ::Text::SplitWithoutEmpty(Backend::savedData[bannedKey], separator))
        m_banned.insert(ChatNames::NickName(nick));
}

// --- Who they are

/// It's a search, since some have deleted their accounts: a profile that isn't there would be an error.
void ChatPeople::Ask(Text userName)
{
    using Vantorix::Events::UserProfile;
    if (!m_asked.insert(userName).second) return;
    const auto take = [this](const std::vector<std::shared_ptr<VXUser>>& found) {
        for (const std::shared_ptr<VXUser>& user : found) Take(QV_User::Create(*user));
    };
    VXUser::Search({{"username", "=" + userName}}, {},
                   ReplyTag("TALKS_WITH").When(UserProfile::OnProfileSearchCompleted, Bind(this, take)));
}

void ChatPeople::AskAnew()
{
    m_asked.clear();
    for (const std::string& name : std::set(m_banned)) Ask(name);
}

void ChatPeople::Take(const User& user)
{
    if (user->userName.empty()) return;
    std::erase_if(m_known, [&](const User& known) { return user->IsMatched(known->userName); });
    m_known.push_back(user);
    const bool isKnownAsBanned = m_banned.contains(user->userName);
    if (std::erase_if(m_banned, [&](Text name) { return user->IsMatched(name); }) > 0) m_banned.insert(user->userName);
    if (!isKnownAsBanned && m_banned.contains(user->userName)) {
        m_keepAt = Time::UnscaledNow();
        OnBannedOneReturned(user->userName);
    }
    if (!user->formerNames.empty()) OnRenamed(user);
}

ChatPeople::User ChatPeople::Find(Text userName) const
{
    const auto known = std::ranges::find_if(m_known, [&](const User& user) { return user->IsMatched(userName); });
    return known == m_known.end() ? nullptr : *known;
}

std::string ChatPeople::NameNow(Text userName) const
{
    const User user = Find(userName);
    return user ? user->userName : userName;
}

// --- Whom he doesn't hear

bool ChatPeople::IsBanned(Text userName) const { return HasBanned() && m_banned.contains(NameNow(userName)); }

bool ChatPeople::Ban(Text userName)
{
    if (!m_banned.insert(NameNow(userName)).second) return false;
    m_keepAt = Time::UnscaledNow();
    m_asked.erase(userName); // he may have changed his name since
    Ask(userName);
    return true;
}

bool ChatPeople::Unban(Text userName)
{
    if (m_banned.erase(NameNow(userName)) == 0) return false;
    m_keepAt = Time::UnscaledNow();
    return true;
}

void ChatPeople::KeepBanned()
{
    constexpr double pauseAfterLoss = 30.0;
    m_keepAt = 0.0;
    std::vector<std::string> nicks;
    for (const std::string& name : m_banned) nicks.push_back(ChatNames::IrcNickName(name));
    if (Backend::Instance())
        Backend::Instance()->UpdatePlayerSavedData(
            {{bannedKey, ::Text::Join(nicks, separator)}}, true,
            m_keeping.Begin(bannedKey).Either(
                Backend::OnUpdatePlayerSavedDataSuccessEvent, [](const auto&...) {},
                Bind(this, [this] { m_keepAt = Time::UnscaledNow() + pauseAfterLoss; })));
}

void ChatPeople::Update()
{
    if (m_keepAt > 0.0 && Time::UnscaledNow() >= m_keepAt && !m_keeping) KeepBanned();
}

void ChatPeople::Finish()
{
    if (m_keepAt > 0.0) KeepBanned();
}
