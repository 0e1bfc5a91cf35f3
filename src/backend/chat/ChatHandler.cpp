#include "backend/chat/ChatHandler.h"

#include "backend/chat/ChatNames.h"
#include "engine/base/Random.h"
#include "engine/data/Text.h"
#include "engine/scene/Time.h"
#include "services/analytics/Reports.h"
#include "services/logging/GameLog.h"

#include <algorithm>

using Palavrix::IrcChannel;
using Palavrix::IrcClient;
using Palavrix::IrcMessage;
using Palavrix::IrcUser;
using Palavrix::PrivateMessage;

static constexpr const char *historyNick = "history", *historySeparator = "::!!::";

// --- The connection

void ChatHandler::SetServer(const ChatConnectionInfo& info)
{
    const Result<NetAddress> address = IrcClient::ParseAddress(info.server_addr);
    if (!address) return GameLog::Error("The chat can't be found: " + address.Error());
    if (IsConnected() && *address == m_client->Server() && info.nick == m_nick) {
        m_client->Me->Password = info.password; // the password is used for the next connection
        return;
    }
    if (m_client) m_client->Quit("Moving");
    m_nick = info.nick;
    m_client = std::make_unique<IrcClient>(
        *address,
        IrcUser{.Nick = info.nick, .User = info.username, .RealName = info.username, .Password = info.password});
    ListenToClient();
    if (m_reconnectAt == 0.0) ReConnectChat(); // if a connection has just failed, Update connects after a pause
}

void ChatHandler::ListenToClient()
{
    m_hears.Clear();
    IrcClient& client = *m_client;
    m_hears.Add(client.ConnectionComplete, this, &ChatHandler::Resume);
    m_hears.Add(client.NetworkError, this, &ChatHandler::PauseAfter);
    m_hears.Add(client.NickRefused, this, [this](Text) { HandleNickRefusal(); });
    m_hears.Add(client.OnUnHandledException, this, &ChatHandler::HandleRefusal);
    m_hears.Add(client.ChannelMessageReceived, this, [this](const PrivateMessage& said) {
        OnChatMsgReceived({said.User->Nick, said.Source, said.Message});
    });
    m_hears.Add(client.UserMessageReceived, this, [this](const PrivateMessage& said) {
        said.User->Nick == historyNick ? ReceiveHistory(said.Message)
                                       : OnChatMsgReceived({said.User->Nick, {}, said.Message});
    });
    for (auto* moved : {&client.UserJoinedChannel, &client.UserPartedChannel})
        m_hears.Add(*moved, this, [this](const IrcChannel& channel, const IrcUser& user) {
            OnChannelChanged(std::string(channel.Name), user.Nick);
        });
    m_hears.Add(client.UserKicked, this, [this](const IrcChannel& channel, const IrcUser&, const IrcUser& user, Text) {
        if (&user == m_client->Me.get()) std::erase(m_channels, channel.Name);
        OnChannelChanged(channel.Name, user.Nick);
    });
    m_hears.Add(client.UserQuit, this, [this](const IrcUser& user) {
        for (const auto& [channel, mode] : user.ChannelModes) OnChannelChanged(channel, user.Nick);
    });
    m_hears.Add(client.ChannelListReceived, this,
                [this](const IrcChannel& channel) { OnChannelChanged(channel.Name, {}); });
    m_hears.Add(client.OnNoUserFoundException, this, [this](Text nick) {
        std::vector<std::string> lines;
        for (const Posted& posted : m_posted)
            if (posted.target == nick) lines.push_back(posted.line);
        std::erase_if(m_posted, [&](const Posted& posted) { return posted.target == nick; });
        if (!lines.empty()) OnNobodyThere(nick, lines);
    });
}

void ChatHandler::ReConnectChat()
{
    if (!m_client || m_client->IsConnected() || m_client->IsConnecting()) return;
    m_reconnectAt = 0.0;
    m_historyAsked.clear();
    m_history.clear();
    m_historyDepth = 0;
    m_client->Me->Nick = m_nick; // tries the player's own name again, since it may be free now
    m_refusals = 0;
    m_client->Connect();
}

void ChatHandler::Update()
{
    constexpr double longestConnecting = 50.0;
    if (!m_client) return;
    m_client->Update();
    if (m_client->ConnectingTimeSec() > longestConnecting) {
        m_client->Close();
        PauseAfter({"The chat server doesn't let the player in", ETIMEDOUT});
    }
    if (m_client->IsConnected()) ConfirmPosted();
    if (m_reconnectAt > 0.0 && Time::UnscaledNow() > m_reconnectAt && ReConnectEnable) ReConnectChat();
}

void ChatHandler::PauseAfter(const Failure& why)
{
    constexpr double shortest = 2.0, longest = 60.0;
    // after so many failures, the game asks the backend for the chat's address again
    constexpr int triesBeforeAsking = 3;
    constexpr double held = 5.0; // if a connection has lasted more seconds than this, earlier failures are forgotten
    // after a connection that has lasted less than that, at most so many earlier failures count, which keeps the next
    // pause short
    constexpr int mostForShort = 3;
    const double since = std::exchange(m_inSince, 0.0);
    if (since > 0.0) m_failures = Time::UnscaledNow() - since > held ? 0 : std::min(m_failures, mostForShort);
    const double pause = std::min(longest, shortest * (1 << std::min(m_failures, 5)));
    m_reconnectAt = Time::UnscaledNow() + pause * static_cast<double>(Random::Range(0.8f, 1.2f));
    if (++m_failures % triesBeforeAsking == 0) OnServerOutdated();
    OnDisconnected(why, since > 0.0);
}

/// Called when the connection is back: joins the channels again, and repeats lines of which the server may have
/// received nothing. Each line has a number, so no game shows it twice.
void ChatHandler::Resume()
{
    m_inSince = Time::UnscaledNow();
    for (const std::string& channel : m_channels) (void)m_client->JoinChannel(channel);
    for (Posted& posted : m_posted) {
        (void)m_client->SendMessage(posted.line, {posted.target});
        posted.question = 0;
    }
    OnConnectionComplete();
}

/// Forgets the player's lines that the server has received. The server answers in turn, so its answer to a question
/// confirms everything that was sent before the question.
void ChatHandler::ConfirmPosted()
{
    std::erase_if(m_posted, [this](const Posted& posted) {
        return posted.question > 0 && posted.question <= m_client->AnsweredPings();
    });
    const auto isOpen = [](const Posted& posted) { return posted.question == 0; };
    if (!std::ranges::any_of(m_posted, isOpen)) return;
    const uint64_t question = m_client->Ping();
    for (Posted& posted : m_posted)
        if (isOpen(posted)) posted.question = question;
}

void ChatHandler::HandleRefusal(const IrcMessage& message)
{
    const std::string& kind = message.Command;
    // the server's code for a wrong password: the game asks the backend for the chat's address and password again
    if (kind == "464") OnServerOutdated();
    if (kind == "403" || kind == "404" || kind == "473") {
        const std::string channel = message[1];
        std::vector<std::string> lost;
        std::erase_if(m_posted, [&](const Posted& posted) {
            if (posted.target == channel) lost.push_back(posted.line);
            return posted.target == channel;
        });
        if (!lost.empty()) OnRefused(channel, ::Text::ToInt(kind).value_or(0), lost);
    }
    if (kind != "ERROR") return;
    const auto says = [&](const char* what) { return ::Text::Contains(message.RawMessage, what); };
    if (says("Registration Timeout")) OnServerOutdated();
    // the server refuses connections that follow too soon, so the next pause is longer
    if (says("Throttled")) m_failures = std::max(m_failures, 3);
    if (!says("server is full")) return;
    // the game doesn't connect to a full server again until the player comes back from a fight, or joins or leaves a
    // clan
    ReConnectEnable = false;
    Reports::Record("OnChatServerFull", {{"user", m_client->Me->Nick}});
}

/// Asks the server for the player's next alias, since another device of the player uses the last one. After the
/// hundredth alias comes the first one again.
void ChatHandler::HandleNickRefusal()
{
    constexpr int mostAliases = 100, mostRefusals = 10;
    if (m_client->IsConnected()) return;
    if (++m_refusals > mostRefusals) { // so many names can't all be in use; the server must have another reason
        m_client->Close();
        return PauseAfter({"The chat server accepts none of the player's names", EACCES});
    }
    m_client->Nick(ChatNames::Alias(ChatNames::NickName(m_client->Me->Nick), m_alias));
    m_alias = (m_alias + 1) % mostAliases;
}

void ChatHandler::Quit(Text reason)
{
    if (m_client) m_client->Quit(reason);
    m_reconnectAt = 0.0;
}

// --- Channels

void ChatHandler::JoinChannel(Text name)
{
    if (std::ranges::count(m_channels, name) == 0) m_channels.push_back(name);
    if (IsConnected()) (void)m_client->JoinChannel(name);
}

void ChatHandler::LeaveChannel(Text name)
{
    std::erase(m_channels, name);
    if (IsConnected()) (void)m_client->PartChannel(name, "leaving");
}

// --- Sending and receiving

void ChatHandler::Post(Text target, Text line)
{
    m_posted.push_back({target, line});
    SendLine(target, line);
}

void ChatHandler::SendLine(Text target, Text line)
{
    if (IsConnected()) (void)m_client->SendMessage(line, {target});
}

void ChatHandler::RequestHistory(Text channel, int count, int64_t since)
{
    if (!IsConnected()) return;
    m_historyAsked.push_back(channel);
    SendLine(historyNick, ::Text::Format("scrollback {0} {1}", channel, count) +
                              (since > 0 ? ::Text::Format(" since {0}", since) : ""));
}

/// Reads a line of a channel's history. Ignores it if the game hasn't requested that history.
void ChatHandler::ReceiveHistory(const std::string& line)
{
    constexpr size_t most = 1000;
    if (m_historyAsked.empty()) return;
    if (line.starts_with("BEGINHIST")) {
        ++m_historyDepth;
    } else if (line.starts_with("ENDHIST") && m_historyDepth > 0) {
        if (--m_historyDepth > 0) return;
        m_historyAsked.erase(m_historyAsked.begin());
        OnMsgHistoryReceived(std::exchange(m_history, {}));
    } else if (m_historyDepth > 0 && m_history.size() < most) {
        std::vector<std::string> parts = ::Text::Split(line, historySeparator);
        const std::optional<int64_t> time = parts.size() > 3 ? ::Text::ToInt64(parts[2]) : std::nullopt;
        if (!time || std::ranges::count(m_historyAsked, parts[0]) == 0) return;
        const std::string text = ::Text::Join(std::span(parts).subspan(3), historySeparator);
        m_history.push_back({IrcUser::FromPrefix(parts[1]).Nick, parts[0], text, *time});
    }
}
