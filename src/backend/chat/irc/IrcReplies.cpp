// Handles the lines of a chat server. Missing parameters count as empty.
#include "backend/chat/irc/IrcClient.h"
#include "engine/data/Text.h"
#include "engine/scene/Time.h"

#include <algorithm>

namespace Palavrix {

static bool Has(const std::string& signs, char sign) { return signs.find(sign) != std::string::npos; }

const std::unordered_map<std::string, IrcClient::Handler>& IrcClient::Handlers()
{
    using Client = IrcClient;
    static const auto& handlers = *new std::unordered_map<std::string, Handler>{
        {"PING", &Client::HandlePing},
        {"PONG", &Client::HandlePong},
        {"NOTICE", &Client::HandleNotice},
        {"PRIVMSG", &Client::HandlePrivmsg},
        {"MODE", &Client::HandleMode},
        {"324", &Client::HandleMode},
        {"NICK", &Client::HandleNick},
        {"QUIT", &Client::HandleQuit},
        {"431", &Client::HandleErronousNick},
        {"432", &Client::HandleErronousNick},
        {"433", &Client::HandleErronousNick},
        {"436", &Client::HandleErronousNick},
        {"375", &Client::HandleMOTDStart},
        {"372", &Client::HandleMOTD},
        {"376", &Client::HandleEndOfMOTD},
        {"422", &Client::HandleEndOfMOTD},
        {"JOIN", &Client::HandleJoin},
        {"PART", &Client::HandlePart},
        {"331", &Client::HandleTopic},
        {"332", &Client::HandleTopic},
        {"353", &Client::HandleUserListPart},
        {"366", &Client::HandleUserListEnd},
        {"KICK", &Client::HandleKick},
        {"311", &Client::HandleWhoIs},
        {"312", &Client::HandleWhoIs},
        {"313", &Client::HandleWhoIs},
        {"317", &Client::HandleWhoIs},
        {"319", &Client::HandleWhoIs},
        {"330", &Client::HandleWhoIs},
        {"318", &Client::HandleWhoIsEnd},
        {"303", &Client::HandleIsUserOnline},
        {"401", &Client::HandleNoUserFound},
        {"367", &Client::HandleListPart}, // a part of the list of banned users
        {"368", &Client::HandleListEnd},
        {"348", &Client::HandleListPart}, // a part of the list of exceptions from bans
        {"349", &Client::HandleListEnd},
        {"346", &Client::HandleListPart}, // a part of the list of users who may come without an invitation
        {"347", &Client::HandleListEnd},
        {"728", &Client::HandleListPart}, // a part of the list of muted users
        {"729", &Client::HandleListEnd},
        {"004", &Client::HandleMyInfo},
        {"005", &Client::HandleISupport},
    };
    return handlers;
}

// --- The connection

void IrcClient::HandlePing(const IrcMessage& message)
{
    ServerNameFromPing = message[0];
    (void)SendRawMessage("PONG :" + message[0]);
}

void IrcClient::HandlePong(const IrcMessage& message)
{
    if (m_pongs == m_pings || !::Text::Contains(message.RawMessage, ServerNameFromPing)) return;
    PingResponseTime = Time::UnscaledNow() - m_pingedAt;
    m_pingedAt = Time::UnscaledNow();
    ++m_pongs;
}

void IrcClient::HandleErronousNick(const IrcMessage&) { NickRefused(std::string(Me->Nick)); }

void IrcClient::HandleMOTD(const IrcMessage& message)
{
    // `most`: limit for the message of the day, in characters. `sign`: length of the "- " before each of its lines.
    constexpr size_t most = 1 << 14, sign = 2;
    if (message.Parameters.size() == 2 && message[1].size() >= sign && MOTD.size() < most)
        MOTD += message[1].substr(sign) + "\n";
}

/// Called when the server has let the player in. The line tells the player's name in the chat, since the client may
/// have asked for several names.
void IrcClient::HandleEndOfMOTD(const IrcMessage& message)
{
    if (m_state != State::Registering) return;
    if (!message[0].empty()) Me->Nick = message[0];
    m_state = State::Registered;
    MOTDReceived(MOTD);
    ConnectionComplete();
    if (Settings.WhoIsOnConnect)
        (void)AskWhoIs(Me->Nick, [this](const WhoIs& told) {
            if (told.User.Nick.empty()) return;
            Me->Nick = told.User.Nick;
            Me->User = told.User.User;
            Me->Hostname = told.User.Hostname;
            Me->RealName = told.User.RealName;
        });
}

void IrcClient::HandleMyInfo(const IrcMessage& message)
{
    std::string& modes = ServerInfo.SupportedChannelModes.ChannelUserModes;
    for (const char mode : message[4])
        if (!Has(modes, mode)) modes += mode;
}

void IrcClient::HandleISupport(const IrcMessage& message)
{
    for (const std::string& feature : message.Parameters) ServerInfo.Take(feature);
    ServerInfoReceived(ServerInfo);
}

// --- Talk

void IrcClient::HandlePrivmsg(const IrcMessage& message)
{
    if (message.Parameters.size() < 2 || message.Prefix.empty()) return;
    IrcUser sender = IrcUser::FromPrefix(message.Prefix);
    const User known = Users.Find(sender.Nick);
    PrivateMessage said{known ? known : std::make_shared<IrcUser>(std::move(sender)), message[1], message[0]};
    said.IsChannelMessage = !message[0].empty() && Has(ServerInfo.ChannelTypes, message[0][0]);
    if (!said.IsChannelMessage) said.Source = said.User->Nick;
    (said.IsChannelMessage ? ChannelMessageReceived : UserMessageReceived)(said);
}

// --- Users in channels

bool IrcClient::IsFromMe(const IrcMessage& message) const
{
    return IrcUser::FromPrefix(message.Prefix).Nick == Me->Nick;
}

void IrcClient::HandleNick(const IrcMessage& message)
{
    const User user = Users.Find(IrcUser::FromPrefix(message.Prefix).Nick);
    if (!user || message[0].empty()) return;
    const std::string old = std::exchange(user->Nick, message[0]);
    NickChanged(*user, old);
}

void IrcClient::HandleQuit(const IrcMessage& message)
{
    const IrcUser gone = IrcUser::FromPrefix(message.Prefix);
    const User known = Users.Find(gone.Nick);
    if (gone.Nick == Me->Nick || !known) return;
    Users.Remove(gone.Nick);
    UserQuit(*known);
}

void IrcClient::HandleJoin(const IrcMessage& message)
{
    if (message[0].empty() || (!FindChannel(message[0]) && !IsFromMe(message))) return;
    if (!FindChannel(message[0])) Channels.push_back(std::make_shared<IrcChannel>(IrcChannel{message[0], {}, {}}));
    const User user = Users.GetOrAdd(message.Prefix);
    user->ChannelModes.try_emplace(message[0]);
    UserJoinedChannel(*FindChannel(message[0]), *user);
}

void IrcClient::HandlePart(const IrcMessage& message)
{
    const Channel channel = FindChannel(message[0]);
    const User user = Users.Find(IrcUser::FromPrefix(message.Prefix).Nick);
    if (!channel || !user || !user->IsIn(channel->Name)) return;
    user == Me ? Leave(channel->Name) : Forget(*user, channel->Name);
    UserPartedChannel(*channel, *user);
}

void IrcClient::HandleKick(const IrcMessage& message)
{
    const Channel channel = FindChannel(message[0]);
    const User user = Users.Find(message[1]);
    if (!channel || !user || !user->IsIn(channel->Name)) return;
    user == Me ? Leave(channel->Name) : Forget(*user, channel->Name);
    UserKicked(*channel, IrcUser::FromPrefix(message.Prefix), *user, message[2]);
}

void IrcClient::HandleTopic(const IrcMessage& message)
{
    const Channel channel = FindChannel(message[1]);
    if (!channel) return;
    const std::string old = std::exchange(channel->Topic, message.Command == "331" ? "" : message[2]);
    ChannelTopicReceived(*channel, old);
}

void IrcClient::HandleUserListPart(const IrcMessage& message)
{
    const Channel channel = FindChannel(message[2]);
    if (!channel) return;
    for (const std::string& name : ::Text::SplitWithoutEmpty(message[3], " ")) {
        const std::optional<char> mode = ServerInfo.GetModeForPrefix(name[0]);
        const std::string nick = mode ? name.substr(1) : name;
        if (!nick.empty()) Users.GetOrAdd(nick)->ChannelModes[channel->Name] = mode;
    }
}

void IrcClient::HandleUserListEnd(const IrcMessage& message)
{
    const Channel channel = FindChannel(message[1]);
    if (!channel) return;
    if (Settings.ModeOnJoin) (void)GetMode(channel->Name);
    if (Settings.WhoIsOnJoin)
        for (const User& user : Users.UsersIn(channel->Name)) m_toAsk.push_back(user->Nick);
    ChannelListReceived(*channel);
}

// --- Modes

void IrcClient::HandleMode(const IrcMessage& message)
{
    const size_t first = message.Command == "324" ? 1 : 0;
    const std::string &target = message[first], &modes = message[first + 1];
    if (target == Me->Nick)
        for (const char mode : modes)
            if (!Has(Me->Mode, mode)) Me->Mode += mode;
    const Channel channel = FindChannel(target);
    if (!channel) return;
    const auto& known = ServerInfo.SupportedChannelModes;
    const IrcUser by = IrcUser::FromPrefix(message.Prefix);
    size_t next = first + 2;
    char sign = '+';
    for (const char mode : modes) {
        if (mode == '+' || mode == '-') {
            sign = mode;
            continue;
        }
        const bool isOfUser = Has(known.ChannelUserModes, mode);
        const bool takesMore = isOfUser || Has(known.ParameterizedSettings, mode) || Has(known.ChannelLists, mode);
        if (!takesMore && !Has(known.Settings, mode)) continue;
        if (takesMore && next >= message.Parameters.size()) break;
        const std::string more = takesMore ? message[next++] : "";
        if (const User user = isOfUser ? Users.Find(more) : nullptr; user && user->IsIn(target))
            user->ChannelModes[target] = sign == '+' ? std::optional(mode) : std::nullopt;
        if (!takesMore) {
            std::erase(channel->Mode, mode);
            if (sign == '+') channel->Mode += mode;
        }
        ModeChanged(target, by, std::string{sign, mode} + (takesMore ? " " + more : ""));
    }
    if (message.Command == "324") Complete("MODE " + target);
}

// --- Answers

void IrcClient::HandleWhoIs(const IrcMessage& message)
{
    Operation* pending = FindPending("WHOIS " + message[1]);
    if (!pending) return;
    WhoIs& answer = pending->whoIs;
    const std::string& kind = message.Command;
    if (kind == "311") {
        answer.User.Nick = message[1];
        answer.User.User = message[2];
        answer.User.Hostname = message[3];
        answer.User.RealName = message[5];
        if (const User known = Users.Find(message[1])) {
            known->User = message[2];
            known->Hostname = message[3];
            known->RealName = message[5];
        }
    }
    if (kind == "312") {
        answer.Server = message[2];
        answer.ServerInfo = message[3];
    }
    if (kind == "313") answer.IrcOp = true;
    if (kind == "317") answer.SecondsIdle = ::Text::ToInt(message[2]).value_or(-1);
    if (kind == "330") answer.LoggedInAs = message[2];
    if (kind == "319")
        for (const std::string& name : ::Text::SplitWithoutEmpty(message[2], " "))
            answer.Channels.push_back(name.starts_with('#') ? name : name.substr(1));
}

void IrcClient::HandleWhoIsEnd(const IrcMessage& message)
{
    const std::string key = "WHOIS " + message[1];
    if (const Operation* pending = FindPending(key)) WhoIsReceived(WhoIs(pending->whoIs));
    Complete(key);
}

void IrcClient::HandleIsUserOnline(const IrcMessage& message)
{
    if (Operation* pending = FindPending("ISON")) pending->whoIs.User.Nick = ::Text::Trim(message[1]);
    Complete("ISON");
}

void IrcClient::HandleNoUserFound(const IrcMessage& message)
{
    if (!message[1].empty()) OnNoUserFoundException(message[1]);
}

static char ListOf(const std::string& reply)
{
    const int number = ::Text::ToInt(reply).value_or(0);
    return number >= 728 ? 'q' : number >= 367 ? 'b' : number >= 348 ? 'e' : 'I';
}

void IrcClient::HandleListPart(const IrcMessage& message)
{
    constexpr size_t most = 1000;
    Operation* pending = FindPending(std::string("GETMODE ") + ListOf(message.Command) + " " + message[1]);
    if (!pending || pending->masks.size() >= most) return;
    const double seconds = static_cast<double>(::Text::ToInt64(message[4]).value_or(0));
    pending->masks.push_back({message[2], message[3], DateTime::FromUnixSeconds(seconds)});
}

void IrcClient::HandleListEnd(const IrcMessage& message)
{
    Complete(std::string("GETMODE ") + ListOf(message.Command) + " " + message[1]);
}

}
