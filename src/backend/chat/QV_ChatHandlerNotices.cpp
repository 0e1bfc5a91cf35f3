// Who is online, and the notices that games send each other.
#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/async/UserNameRules.h"
#include "backend/chat/ChatNames.h"
#include "backend/chat/QV_ChatHandler.h"
#include "backend/clans/QV_Clan.h"
#include "engine/data/Text.h"
#include "engine/scene/Time.h"

#include <algorithm>
#include <set>

using ChatLine::Notice;
using Backend = QV_AsyncMultiplayer;

// --- Who is online: users in a channel count as available unless they tell otherwise

void QV_ChatHandler::SendStatus(bool isOnline)
{
    if (std::exchange(m_isOnline, isOnline) != isOnline)
        SendNoticeToMembers(isOnline ? Notice::Online : Notice::Offline, {});
}

/// Updates the lists of users at the end of a frame in which many users have come or gone, instead of after each.
void QV_ChatHandler::RefreshChangedChannels()
{
    if (std::exchange(m_changes, 0) > mostRefreshes)
        for (const Channel& channel : m_changed) RefreshUsers(*channel);
}

void QV_ChatHandler::OnChannelChanged(Text name, Text nick)
{
    const Channel channel = GetChannel(name);
    if (!channel) return;
    if (++m_changes <= mostRefreshes) RefreshUsers(*channel);
    if (std::ranges::count(m_changed, channel) == 0) m_changed.push_back(channel);
    if (nick == m_client->Me->Nick && IsChannelConnected(name)) OnChannelEntered(channel);
}

/// Called when the server has let the player into a channel. Several channels may belong to the clan: its own, and
/// those whose names contain its id.
void QV_ChatHandler::OnChannelEntered(const Channel& channel)
{
    if (!m_clanId.empty() && ::Text::Contains(channel->name, m_clanId)) GetChatHistory(*channel);
    if (channel->channelType == ChannelType::Clan) {
        AskStatus();
        if (!m_isOnline) SendNoticeToMembers(Notice::Offline, {});
    }
    if (const auto joining = m_joining.extract(channel->name))
        Backend::OnJoinChatChannelSuccessEvent(channel, joining.mapped());
}

void QV_ChatHandler::RefreshUsers(QV_ChatChannel& channel)
{
    std::vector<std::string> users;
    std::set<std::string> now;
    bool hasTwin = false;
    for (const auto& user : m_client->Users.UsersIn(channel.name)) {
        const std::string name = ChatNames::NickName(user->Nick);
        hasTwin |= user != m_client->Me && UserNameRules::IsMatched(name, m_myName);
        if (!name.empty() && now.insert(name).second) users.push_back(name);
    }
    std::erase_if(channel.usersOnline, [&](Text name) { return !now.contains(name); });
    std::set<std::string> known(channel.users.begin(), channel.users.end());
    known.insert(channel.usersOnline.begin(), channel.usersOnline.end());
    const Backend::Clan clan = Backend::PlayersClan();
    const bool knowsMembers = channel.channelType == ChannelType::Clan && clan && !clan->members.empty();
    for (const std::string& name : users) {
        if (known.contains(name)) continue;
        channel.usersOnline.push_back(name);
        // this user must have just joined the clan, since the list of members doesn't have them
        if (knowsMembers && !clan->HasMember(name)) m_refreshes.Schedule({Notice::Activities, {}});
    }
    channel.users = std::move(users);

    constexpr double pause = 10.0;
    if (!hasTwin || Time::UnscaledNow() - m_twinFoundAt < pause) return;
    m_twinFoundAt = Time::UnscaledNow();
    Backend::OnChatMultipleConnectionFound();
}

void QV_ChatHandler::IsUserOnline(Text uName, std::function<void(Text, bool)> callback)
{
    if (!IsConnected()) return callback(uName, false);
    m_onlineQuestions.push_back({uName, std::move(callback)});
    if (m_onlineQuestions.size() == 1) AskNextOnline();
}

/// Asks the server whether users are online, one after another.
void QV_ChatHandler::AskNextOnline()
{
    if (m_onlineQuestions.empty()) return;
    (void)m_client->ISON(ChatNames::IrcNickName(m_onlineQuestions.front().userName), [this](bool isOnline) {
        const OnlineQuestion answered = std::move(m_onlineQuestions.front());
        m_onlineQuestions.erase(m_onlineQuestions.begin());
        AskNextOnline();
        answered.callback(answered.userName, isOnline);
        Backend::OnChatUserOnlineStatus(answered.userName, isOnline);
    });
}

// --- Received notices

/// Whether the game believes a notice from this sender. In the clan's channel, it believes everybody, since the server
/// only lets members in. In other channels, such as that for both sides of a war, it only believes members.
bool QV_ChatHandler::IsFromMember(const Channel& channel, Text from) const
{
    if (channel->channelType == ChannelType::Clan) return true;
    const Backend::Clan clan = Backend::PlayersClan();
    return clan && clan->HasMember(from);
}

void QV_ChatHandler::ReceiveNotice(const Channel& channel, Text from, const ChatLine::Told& told)
{
    const auto isForPlayer = [&] { return IsMe(told[0]); };
    const auto mark = [&](bool isOnline) {
        std::erase(channel->usersOnline, from);
        if (isOnline) channel->usersOnline.push_back(from);
        if (std::ranges::count(m_changed, channel) == 0) m_changed.push_back(channel);
    };
    switch (told.notice) {
    case Notice::Online:
    case Notice::Offline:
        if (channel->HasUser(from)) mark(told.notice == Notice::Online);
        return;
    case Notice::AskStatus:
        if (!m_isOnline) SendNoticeToMembers(Notice::Offline, {});
        return;
    case Notice::Messages:
    case Notice::JoiningRequests:
    case Notice::Invites:
        if (SilentMessagingEnable && isForPlayer()) m_refreshes.Schedule(told);
        return;
    case Notice::Custom:
        if (SilentMessagingEnable && (channel->channelType == ChannelType::Group || IsFromMember(channel, from)))
            m_refreshes.Schedule(told);
        return;
    default:
        if (SilentMessagingEnable && IsFromMember(channel, from)) m_refreshes.Schedule(told);
    }
}

// --- Sent notices

static bool IsPlain(const std::vector<std::string>& fields)
{
    return std::ranges::none_of(fields, [](const std::string& field) {
        return field.empty() || ::Text::Contains(field, ChatLine::dataSeparator);
    });
}

void QV_ChatHandler::SendNoticeToMembers(Notice notice, const std::vector<std::string>& fields)
{
    Channel channel = GetChannel(ChannelType::Clan);
    const bool isStatus = notice <= Notice::AskStatus;
    if (!channel && isStatus) channel = GetChannel(ChannelType::Alias);
    if (channel && (isStatus || SilentMessagingEnable) && IsPlain(fields))
        SendLine(channel->name, ChatLine::Write(notice, fields));
}

void QV_ChatHandler::SendNoticeToUser(Text userName, Notice notice, const std::vector<std::string>& fields)
{
    if (SilentMessagingEnable && !userName.empty() && IsPlain(fields))
        SendLine(ChatNames::IrcNickName(userName), ChatLine::Write(notice, fields));
}

void QV_ChatHandler::SendActivityRefresh() { SendNoticeToMembers(Notice::Activities, {}); }

void QV_ChatHandler::SendClanSaveDataRefresh(const std::vector<std::string>& keys, Text tag)
{
    // a longer list of keys might not fit into one line; then the notice says that all data has changed
    constexpr size_t longest = 200;
    const std::string all = ::Text::Join(keys, ChatLine::dataSubSeparator);
    SendNoticeToMembers(Notice::SavedData,
                        {all.empty() || all.size() > longest ? ChatLine::dataSubSeparator : all, tag});
}

void QV_ChatHandler::SendClanProfileScoresRefresh() { SendNoticeToMembers(Notice::ProfileScores, {}); }

void QV_ChatHandler::SendLeaderboardRefresh(Text league_id, int64_t lb_timestamp, Text lb_id, Text tag)
{
    if (lb_timestamp < 1 || league_id.empty() || lb_id.empty()) return;
    const std::vector<std::string> about{league_id, std::to_string(lb_timestamp), lb_id};
    SendNoticeToMembers(Notice::Leaderboard, {::Text::Join(about, ChatLine::dataSubSeparator), tag});
}

void QV_ChatHandler::SendCustomRefresh(Text customData, Text tag)
{
    SendNoticeToMembers(Notice::Custom, {customData, tag});
}

void QV_ChatHandler::SendCustomRefresh(const QV_ChatChannel& channel, Text customData, Text tag)
{
    if (SilentMessagingEnable && IsPlain({customData, tag}))
        SendLine(channel.name, ChatLine::Write(Notice::Custom, {customData, tag}));
}

void QV_ChatHandler::SendUserCustomRefresh(Text uName, Text customData, Text tag)
{
    SendNoticeToUser(uName, Notice::Custom, {customData, tag});
}

void QV_ChatHandler::SendNotificationRefresh(Text toUserName)
{
    SendNoticeToUser(toUserName, Notice::Messages, {toUserName});
}

void QV_ChatHandler::SendClanJoiningRequestRefresh(Text toUserName)
{
    SendNoticeToUser(toUserName, Notice::JoiningRequests, {toUserName});
}

void QV_ChatHandler::SendInvitesRefresh(Text toUserName)
{
    SendNoticeToUser(toUserName, Notice::Invites, {toUserName});
}
