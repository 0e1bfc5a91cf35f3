#include "backend/chat/irc/IrcClient.h"

#include "engine/data/Text.h"
#include "engine/scene/Time.h"

#include <algorithm>
#include <cerrno>

namespace Palavrix {

IrcClient::IrcClient(NetAddress server, IrcUser user, TcpOptions options)
    : Me(Users.Add(std::move(user))), m_login(Me->User), m_server(std::move(server)), m_options(std::move(options))
{
    m_options.isSecure = m_server.host != "127.0.0.1";
}

Result<NetAddress> IrcClient::ParseAddress(Text address)
{
    constexpr uint16_t usualPort = 6667;
    const std::vector<std::string> parts = ::Text::Split(address, ":");
    const std::optional<int> port = parts.size() > 1 ? ::Text::ToInt(parts[1]) : usualPort;
    if (parts.size() > 2 || parts[0].empty() || !port || *port < 1 || *port > UINT16_MAX)
        return Failure{"Server address is not in correct format ('hostname:port')", EINVAL};
    return NetAddress{parts[0], static_cast<uint16_t>(*port)};
}

void IrcClient::Connect()
{
    if (m_state != State::Closed) return;
    m_state = State::Connecting;
    m_connectedAt = Time::UnscaledNow();
    m_received.clear();
    m_pending.clear();
    m_toAsk.clear();
    m_pongs = m_pings;
    ServerNameFromPing.clear();
    Channels.clear(); // after a new connection, the server knows neither the channels nor their users
    for (const User& user : std::vector(Users.Users()))
        if (user != Me) Users.Remove(user->Nick);
    Me->ChannelModes.clear();
    m_line = TcpConnection::Connect(m_server.host, m_server.port, m_options);
}

double IrcClient::ConnectingTimeSec() const { return IsConnecting() ? Time::UnscaledNow() - m_connectedAt : 0.0; }

void IrcClient::Quit(Text reason)
{
    if (m_state >= State::Registering) (void)SendRawMessage(reason.empty() ? "QUIT" : "QUIT :" + reason);
    Close();
}

void IrcClient::Close()
{
    if (m_line) m_line->Close();
    m_line = nullptr;
    m_state = State::Closed;
}

void IrcClient::Fail(Failure why)
{
    Close();
    if (why.code == 0) why = {"The chat server has ended the connection", ENOTCONN};
    NetworkError(why);
}

void IrcClient::Update()
{
    if (m_state == State::Connecting) {
        const TcpConnection::Phase phase = m_line->CurrentPhase();
        if (phase == TcpConnection::Phase::Closed) return Fail(m_line->Error());
        if (phase != TcpConnection::Phase::Open) return;
        Register();
    }
    if (m_state >= State::Registering) Listen();
    if (m_state >= State::Registering) KeepAlive();
}

void IrcClient::Register()
{
    m_state = State::Registering;
    if (!Me->Password.empty()) (void)SendRawMessage("PASS " + Me->Password);
    (void)SendRawMessage("NICK " + Me->Nick);
    (void)SendRawMessage("USER " + m_login + " hostname servername :" + Me->RealName);
}

/// Reads the lines that have arrived, and raises their events. A listener may close the connection or start another
/// one, so the connection is checked after each line.
void IrcClient::Listen()
{
    constexpr size_t aFrame = 1 << 12, longestLine = 1 << 12;
    const std::shared_ptr<TcpConnection> line = m_line;
    const std::string bytes = line->Receive(aFrame);
    m_received += bytes;
    size_t begin = 0;
    for (size_t end; line == m_line && (end = m_received.find('\n', begin)) != std::string::npos;) {
        const std::string text = m_received.substr(begin, end - begin);
        begin = end + 1;
        Dispatch(text.ends_with('\r') ? text.substr(0, text.size() - 1) : text);
    }
    if (line != m_line) return;
    m_received.erase(0, begin);
    if (m_received.size() > longestLine) m_received.clear();
    if (bytes.empty() && line->IsClosed()) Fail(line->Error());
}

void IrcClient::Dispatch(const std::string& line)
{
    if (line.empty()) return;
    RawMessageReceived(line);
    const IrcMessage message(line);
    const auto handler = Handlers().find(::Text::ToUpper(message.Command));
    if (handler == Handlers().end()) return OnUnHandledException(message);
    (this->*handler->second)(message);
}

/// Asks the server for an answer when it has been silent for long. If no answer comes, the connection is broken.
void IrcClient::KeepAlive()
{
    constexpr double pingsEvery = 30.0, waits = 20.0;
    const double now = Time::UnscaledNow();
    if (m_pings > m_pongs && now - m_pingedAt > waits)
        return Fail({"The chat server doesn't answer any more", ETIMEDOUT});
    if (m_pings == m_pongs && now - m_pingedAt > pingsEvery) Ping();
    if (m_toAsk.empty() || now - m_askedAt < Settings.JoinWhoIsDelay) return;
    (void)AskWhoIs(m_toAsk.front());
    m_toAsk.erase(m_toAsk.begin());
    m_askedAt = now;
}

uint64_t IrcClient::Ping()
{
    if (ServerNameFromPing.empty() || !SendRawMessage("PING :" + ServerNameFromPing)) return 0;
    // all earlier questions were answered, so the waiting time begins now
    if (m_pings == m_pongs) m_pingedAt = Time::UnscaledNow();
    return ++m_pings;
}

IrcClient::Channel IrcClient::FindChannel(Text name) const
{
    const auto found = std::ranges::find(Channels, name, [](const Channel& it) -> Text { return it->Name; });
    return found == Channels.end() ? nullptr : *found;
}

// --- Sending

Result<void> IrcClient::SendRawMessage(Text line)
{
    if (m_state < State::Registering) return Failure{"Not connected to a chat server", ENOTCONN};
    if (line.find_first_of(std::string_view("\r\n\0", 3)) != std::string::npos)
        return Failure{"Illegal characters are present in message.", EINVAL};
    if (!m_line->Send(line + "\r\n")) return Failure{"The chat server doesn't take any more", ENOTCONN};
    RawMessageSent(line);
    return {};
}

void IrcClient::Nick(Text newNick)
{
    Me->Nick = newNick;
    (void)SendRawMessage("NICK " + newNick);
}

static Failure NotInChannelFailure() { return {"Client is not present in channel.", ENOENT}; }

Result<void> IrcClient::JoinChannel(Text channel)
{
    if (FindChannel(channel)) return Failure{"Client is already present in channel.", EEXIST};
    return SendRawMessage("JOIN " + channel);
}

Result<void> IrcClient::PartChannel(Text channel, Text reason)
{
    if (!FindChannel(channel)) return NotInChannelFailure();
    Leave(channel);
    return SendRawMessage("PART " + channel + (reason.empty() ? "" : " :" + reason));
}

/// Leaves a channel, and forgets users who were only known from there.
void IrcClient::Leave(Text channel)
{
    std::erase_if(Channels, [&](const Channel& it) { return it->Name == channel; });
    for (const User& user : Users.UsersIn(channel)) Forget(*user, channel);
}

void IrcClient::Forget(IrcUser& user, Text channel)
{
    user.ChannelModes.erase(channel);
    if (user.ChannelModes.empty() && &user != Me.get()) Users.Remove(user.Nick);
}

Result<void> IrcClient::SendTo(Text command, Text message, const std::vector<std::string>& destinations)
{
    if (destinations.empty()) return Failure{"Message must have at least one target.", EINVAL};
    return SendRawMessage(command + " " + ::Text::Join(destinations, ",") + " :" + message);
}

Result<void> IrcClient::SendMessage(Text message, const std::vector<std::string>& destinations)
{
    return SendTo("PRIVMSG", message, destinations);
}

Result<void> IrcClient::SendAction(Text message, const std::vector<std::string>& destinations)
{
    return SendTo("PRIVMSG",
                  "\x01"
                  "ACTION " +
                      message + "\x01",
                  destinations);
}

Result<void> IrcClient::SendNotice(Text message, const std::vector<std::string>& destinations)
{
    return SendTo("NOTICE", message, destinations);
}

Result<void> IrcClient::SetTopic(Text channel, Text topic)
{
    return FindChannel(channel) ? SendRawMessage("TOPIC " + channel + " :" + topic) : NotInChannelFailure();
}

Result<void> IrcClient::KickUser(Text channel, Text nick, Text reason)
{
    return SendRawMessage("KICK " + channel + " " + nick + " :" + (reason.empty() ? nick : reason));
}

// --- Questions

Result<void> IrcClient::SendQuery(Text key, Text line, std::function<void(const Operation&)> callback)
{
    if (m_pending.contains(key)) return Failure{"Operation is already pending.", EBUSY};
    m_pending[key].callback = std::move(callback);
    Result<void> sent = SendRawMessage(line);
    if (!sent) m_pending.erase(key);
    return sent;
}

IrcClient::Operation* IrcClient::FindPending(Text key)
{
    const auto found = std::ranges::find_if(
        m_pending, [&](const auto& pending) { return ::Text::EqualsIgnoringCase(pending.first, key); });
    return found == m_pending.end() ? nullptr : &found->second;
}

void IrcClient::Complete(Text key)
{
    Operation* pending = FindPending(key);
    if (!pending) return;
    const Operation answered = std::move(*pending);
    std::erase_if(m_pending, [&](const auto& it) { return &it.second == pending; });
    if (answered.callback) answered.callback(answered);
}

Result<void> IrcClient::GetMode(Text channel, std::function<void(const IrcChannel&)> callback)
{
    return SendQuery("MODE " + channel, "MODE " + channel, [this, channel, callback](const Operation&) {
        if (const Channel known = FindChannel(channel); known && callback) callback(*known);
    });
}

Result<void> IrcClient::GetModeList(Text channel, char mode, std::function<void(const MaskCollection&)> callback)
{
    return SendQuery(std::string("GETMODE ") + mode + " " + channel, "MODE " + channel + " " + mode,
                     [callback](const Operation& answered) { callback(answered.masks); });
}

Result<void> IrcClient::AskWhoIs(Text nick, std::function<void(const WhoIs&)> callback)
{
    return SendQuery("WHOIS " + nick, "WHOIS " + nick, [callback](const Operation& answered) {
        if (callback) callback(answered.whoIs);
    });
}

Result<void> IrcClient::ISON(Text nick, std::function<void(bool)> callback)
{
    return SendQuery("ISON", "ISON " + nick,
                     [callback](const Operation& answered) { callback(!answered.whoIs.User.Nick.empty()); });
}

}
