// A connection to a chat server, encrypted unless the server runs on this device. Update() handles it once a frame and
// raises its events. Outside of Update(), the owner may destroy it at any time.
//
//     IrcClient client({"127.0.0.1", 6667}, {.Nick = "user-Oak-", .User = "username-Oak"});
//     client.Connect();
//     ... client.Update(); each frame, and after ConnectionComplete:
//     (void)client.JoinChannel("#oaks");
#pragma once

#include "backend/chat/irc/IrcMessage.h"
#include "backend/chat/irc/IrcUser.h"
#include "backend/chat/irc/ServerInfo.h"
#include "engine/base/Event.h"
#include "engine/net/TcpConnection.h"

#include <functional>
#include <unordered_map>

namespace Palavrix {

struct IrcChannel
{
    std::string Name, Topic, Mode;
};

/// The server's answer to a question about a user.
struct WhoIs
{
    IrcUser User;
    std::vector<std::string> Channels;
    // whether the user is an operator of the server. At rest: a page about a chat's user
    bool IrcOp = false;
    // how long the user has written nothing. At rest: a page about a chat's user
    int SecondsIdle = -1;
    std::string Server, ServerInfo, LoggedInAs; // LoggedInAs: the user's account. At rest: a page about a chat's user
};

struct PrivateMessage
{
    UserPool::User User;
    std::string Message;
    std::string Source; // the channel in which the line was written; for a private line, its sender
    bool IsChannelMessage = false;
};

struct ClientSettings
{
    // true: after connecting, the client asks the server for the player's own record, since the server may spell the
    // name in another way
    bool WhoIsOnConnect = true;
    bool ModeOnJoin = true;
    bool WhoIsOnJoin = false; // true: the client asks the server for the records of all users in a joined channel
    double JoinWhoIsDelay = 1.0;
};

class IrcClient
{
public:
    using Text = const std::string&;
    using User = UserPool::User;
    using Channel = std::shared_ptr<IrcChannel>;

    IrcClient(NetAddress server, IrcUser user, TcpOptions options = {});
    ~IrcClient() { Close(); }
    IrcClient(const IrcClient&) = delete;
    IrcClient& operator=(const IrcClient&) = delete;
    /// Reads an address like "host:port". Without a port, the usual one for chats is used.
    static Result<NetAddress> ParseAddress(Text address);

    void Connect();
    void Update();
    /// Closes the connection, after a farewell if possible.
    void Quit(Text reason = {});
    void Close();

    bool IsConnected() const { return m_state == State::Registered; }
    bool IsConnecting() const { return m_state == State::Connecting || m_state == State::Registering; }
    double ConnectingTimeSec() const;

    // --- Sending. A failure tells why nothing was sent

    Result<void> SendRawMessage(Text line);
    void Nick(Text newNick);
    Result<void> JoinChannel(Text channel);
    Result<void> PartChannel(Text channel, Text reason = {});
    Result<void> SendMessage(Text message, const std::vector<std::string>& destinations);
    // At rest: a chat with actions and notices, in which operators set a channel's topic and remove users.
    Result<void> SendAction(Text message, const std::vector<std::string>& destinations);
    Result<void> SendNotice(Text message, const std::vector<std::string>& destinations);
    Result<void> SetTopic(Text channel, Text topic);
    Result<void> GetTopic(Text channel) { return SendRawMessage("TOPIC " + channel); }
    Result<void> KickUser(Text channel, Text nick, Text reason = {});
    Result<void> InviteUser(Text channel, Text nick) { return SendRawMessage("INVITE " + nick + " " + channel); }
    Result<void> ChangeMode(Text target, Text change) { return SendRawMessage("MODE " + target + " " + change); }
    /// Sends a question whose answer proves that the server has received everything before it. Returns the question's
    /// number, or 0 if it can't be sent yet. AnsweredPings() returns that number or a higher one once the answer has
    /// come.
    uint64_t Ping();
    uint64_t AnsweredPings() const { return m_pongs; }

    // --- Questions. Each can only be open once at a time

    Result<void> GetMode(Text channel, std::function<void(const IrcChannel&)> callback = {});
    // Asks for one of the channel's lists, such as that of banned users. At rest: a chat with operators, who change
    // these lists.
    Result<void> GetModeList(Text channel, char mode, std::function<void(const MaskCollection&)> callback);
    Result<void> AskWhoIs(Text nick, std::function<void(const WhoIs&)> callback = {});
    Result<void> ISON(Text nick, std::function<void(bool isOnline)> callback);

    // --- Known data

    const NetAddress& Server() const { return m_server; }
    ClientSettings Settings;
    Palavrix::ServerInfo ServerInfo;
    UserPool Users;
    User Me;                       // the player's own record
    std::vector<Channel> Channels; // channels that the player is in
    std::string ServerNameFromPing;
    // how many seconds the server took to answer the last question; -1: it hasn't answered any
    double PingResponseTime = -1.0; // At rest: a display of the connection's quality
    std::string MOTD;               // the server's message of the day

    Channel FindChannel(Text name) const;

    // --- Events

    Event<const Failure&> NetworkError; // raised when the connection has failed, or was ended by the server
    Event<Text> RawMessageSent, RawMessageReceived;
    Event<> ConnectionComplete;
    Event<Text> MOTDReceived;
    Event<const IrcMessage&> NoticeReceived;
    Event<const PrivateMessage&> ChannelMessageReceived, UserMessageReceived;
    Event<Text /* nick */> NickRefused;
    Event<const IrcUser&, Text /* old nick */> NickChanged;
    Event<Text /* target */, const IrcUser& /* by whom */, Text /* change */> ModeChanged;
    Event<const IrcChannel&, const IrcUser&> UserJoinedChannel, UserPartedChannel;
    Event<const IrcChannel&, const IrcUser& /* by whom */, const IrcUser&, Text /* reason */> UserKicked;
    Event<const IrcUser&> UserQuit;
    Event<const IrcChannel&> ChannelListReceived; // raised when the list of a channel's users has arrived
    Event<const IrcChannel&, Text /* old topic */> ChannelTopicReceived;
    Event<const Palavrix::ServerInfo&> ServerInfoReceived;
    Event<const WhoIs&> WhoIsReceived;
    Event<Text /* nick */> OnNoUserFoundException; // raised when a line was sent to a user who isn't connected
    Event<const IrcMessage&> OnUnHandledException; // raised for lines of the server that this client doesn't understand

private:
    enum class State
    {
        Closed,
        Connecting,
        Registering,
        Registered
    };
    struct Operation
    {
        WhoIs whoIs;
        MaskCollection masks;
        std::function<void(const Operation&)> callback;
    };
    using Handler = void (IrcClient::*)(const IrcMessage&);
    static const std::unordered_map<std::string, Handler>& Handlers();

    void Register();
    void Listen();
    void Dispatch(const std::string& line);
    void Fail(Failure why);
    void KeepAlive();
    Result<void> SendTo(Text command, Text message, const std::vector<std::string>& destinations);
    Result<void> SendQuery(Text key, Text line, std::function<void(const Operation&)> callback);
    /// Returns the question with this key that the server hasn't answered yet; null if there is none. Upper and lower
    /// case are equal.
    Operation* FindPending(Text key);
    void Complete(Text key);
    bool IsFromMe(const IrcMessage& message) const;
    void Leave(Text channel);
    void Forget(IrcUser& user, Text channel);

    void HandlePing(const IrcMessage& message);
    void HandlePong(const IrcMessage& message);
    void HandleNotice(const IrcMessage& message) { NoticeReceived(message); }
    void HandlePrivmsg(const IrcMessage& message);
    void HandleMode(const IrcMessage& message);
    void HandleNick(const IrcMessage& message);
    void HandleQuit(const IrcMessage& message);
    void HandleErronousNick(const IrcMessage& message);
    void HandleMOTDStart(const IrcMessage&) { MOTD.clear(); }
    void HandleMOTD(const IrcMessage& message);
    void HandleEndOfMOTD(const IrcMessage& message);
    void HandleJoin(const IrcMessage& message);
    void HandlePart(const IrcMessage& message);
    void HandleTopic(const IrcMessage& message);
    void HandleUserListPart(const IrcMessage& message);
    void HandleUserListEnd(const IrcMessage& message);
    void HandleKick(const IrcMessage& message);
    void HandleWhoIs(const IrcMessage& message);
    void HandleWhoIsEnd(const IrcMessage& message);
    void HandleIsUserOnline(const IrcMessage& message);
    void HandleNoUserFound(const IrcMessage& message);
    void HandleListPart(const IrcMessage& message);
    void HandleListEnd(const IrcMessage& message);
    void HandleMyInfo(const IrcMessage& message);
    void HandleISupport(const IrcMessage& message);

    const std::string m_login; // the player's own user name; servers may add characters to it
    const NetAddress m_server;
    TcpOptions m_options;
    std::shared_ptr<TcpConnection> m_line;
    State m_state = State::Closed;
    std::string m_received; // the part of the next line that has arrived so far
    std::unordered_map<std::string, Operation> m_pending;
    std::vector<std::string> m_toAsk; // names of users whose records the client will request
    uint64_t m_pings = 0, m_pongs = 0;
    // seconds since the start: when the connection was made, the last ping was sent, and a user was last asked for
    double m_connectedAt = 0.0, m_pingedAt = 0.0, m_askedAt = 0.0;
};

}
