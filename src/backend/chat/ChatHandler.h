// Keeps the player connected to the chat: reconnects after failures, joins the player's channels, and sends lines until
// the server has them. QV_ChatHandler interprets what is received.
#pragma once

#include "backend/chat/irc/IrcClient.h"
#include "backend/client/ChatConnectionInfo.h"
#include "engine/base/Connections.h"

#include <set>

/// A line of the chat, just received or from the server's history.
struct ChatMessage
{
    std::string nick;    // the sender's name in the chat
    std::string channel; // the channel of the line; empty if it was sent to the player alone
    std::string text;
    int64_t timestamp = 0; // for lines from the history: when they were written, in seconds since 1970
};

class ChatHandler : public Tracked
{
public:
    using Text = const std::string&;

    /// Whether the game connects to the chat again after a failure. False during fights.
    static inline bool ReConnectEnable = false;

    ~ChatHandler() override = default;
    ChatHandler(const ChatHandler&) = delete;
    ChatHandler& operator=(const ChatHandler&) = delete;

    bool IsConnected() const { return m_client && m_client->IsConnected(); }
    bool IsConnecting() const { return m_client && m_client->IsConnecting(); }
    /// Connects at once, without the pause after a failure.
    void ReConnectChat();
    /// Receives what has arrived, and connects again when the pause after a failure is over. Called each frame.
    void Update();

protected:
    ChatHandler() = default;

    /// Sets the chat's address and the player's name there. The joined channels stay, and lines that the old server
    /// hasn't confirmed are sent again.
    void SetServer(const ChatConnectionInfo& info);
    void Quit(Text reason);
    void JoinChannel(Text name);
    void LeaveChannel(Text name);
    /// Sends a line, and repeats it until the server has it. The target is a channel, or another player's name in the
    /// chat.
    void Post(Text target, Text line);
    /// Sends a line once. It is lost if the game isn't connected now.
    void SendLine(Text target, Text line);
    /// Requests up to `count` earlier lines of a channel. OnMsgHistoryReceived is called with them.
    void RequestHistory(Text channel, int count, int64_t since);

    virtual void OnConnectionComplete() = 0;
    virtual void OnDisconnected(const Failure& why, bool wasConnected) = 0;
    /// Called when the chat's address or password is no longer valid.
    virtual void OnServerOutdated() = 0;
    virtual void OnChatMsgReceived(const ChatMessage& message) = 0;
    /// Receives the requested lines of a channel's history, the oldest first.
    virtual void OnMsgHistoryReceived(const std::vector<ChatMessage>& messages) = 0;
    /// Called when a user has joined or left the channel.
    virtual void OnChannelChanged(Text channel, Text nick) = 0;
    /// Called when lines couldn't be delivered because their receiver isn't connected to the chat.
    virtual void OnNobodyThere(Text nick, const std::vector<std::string>& lines) = 0;
    /// Called when the server has refused lines that the player has written in this channel.
    virtual void OnRefused(Text channel, int code, const std::vector<std::string>& lines) = 0;

    std::unique_ptr<Palavrix::IrcClient> m_client; // null until the chat's address is known
    std::vector<std::string> m_channels;           // channels that the player should be in

private:
    struct Posted
    {
        std::string target, line;
        // Number of the ping that was sent after the line: once the server answers it, the server has the line, too. 0:
        // the line wasn't sent yet.
        uint64_t question = 0;
    };

    void ListenToClient();
    void Resume();
    void ConfirmPosted();
    void PauseAfter(const Failure& why);
    void ReceiveHistory(const std::string& line);
    void HandleRefusal(const Palavrix::IrcMessage& message);
    void HandleNickRefusal();

    Connections m_hears;
    // the player's own name in the chat; if another device of the player uses it, this one gets an alias
    std::string m_nick;
    std::vector<Posted> m_posted;
    std::vector<std::string> m_historyAsked; // channels whose history was requested; the answers come in this order
    int m_historyDepth = 0;
    std::vector<ChatMessage> m_history; // lines of the history that is arriving now
    int m_failures = 0;                 // failures since the last connection that has lasted for some time
    int m_alias = 0;                    // number of the alias that the game tries next
    int m_refusals = 0;                 // how often the server has refused a name since the connection was started
    double m_inSince = 0.0;             // when the player was connected, in seconds since the start; 0: not connected
    double m_reconnectAt = 0.0;         // when to connect again, in seconds since the start; 0: not planned
};
