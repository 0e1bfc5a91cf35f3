// Keeps the player in the talk of others, whatever breaks: it connects him again and again, joins his channels, and
// sends what he has said until the server has it. QV_ChatHandler makes sense of what is heard there.
#pragma once

#include "backend/chat/irc/IrcClient.h"
#include "backend/client/ChatConnectionInfo.h"
#include "engine/base/Connections.h"

#include <set>

/// A line of the chat as it came, or as the server has kept it.
struct ChatMessage
{
    std::string nick;    // of whoever has said it
    std::string channel; // empty: only to the player
    std::string text;
    int64_t timestamp = 0; // of what was kept, in seconds since 1970
};

class ChatHandler : public Tracked
{
public:
    using Text = const std::string&;

    /// Off during fights: a connection that breaks stays so.
    static inline bool ReConnectEnable = false;

    ~ChatHandler() override = default;
    ChatHandler(const ChatHandler&) = delete;
    ChatHandler& operator=(const ChatHandler&) = delete;

    bool IsConnected() const { return m_client && m_client->IsConnected(); }
    bool IsConnecting() const { return m_client && m_client->IsConnecting(); }
    /// Connects at once, without the pause after a failure.
    void ReConnectChat();
    /// Each frame.
    void Update();

protected:
    ChatHandler() = default;

    /// Where the chat is and who he is there. Known channels and what isn't confirmed stay.
    void SetServer(const ChatConnectionInfo& info);
    void Quit(Text reason);
    void JoinChannel(Text name);
    void LeaveChannel(Text name);
    /// Sends the line until the server has it: to a channel, or to one player by his nick.
    void Post(Text target, Text line);
    /// Sends the line now or never.
    void Tell(Text target, Text line);
    /// Answered by OnMsgHistoryReceived, with so many lines at most.
    void RequestHistory(Text channel, int count, int64_t since);

    virtual void OnConnectionComplete() = 0;
    virtual void OnDisconnected(const Failure& why, bool wasConnected) = 0;
    /// What the backend has told doesn't lead there any more.
    virtual void OnServerOutdated() = 0;
    virtual void OnChatMsgReceived(const ChatMessage& message) = 0;
    /// The oldest first.
    virtual void OnMsgHistoryReceived(const std::vector<ChatMessage>& messages) = 0;
    /// Somebody came or went there, and who it was.
    virtual void OnChannelChanged(Text channel, Text nick) = 0;
    /// Nobody of that nick is there: these lines are what nobody has got.
    virtual void OnNobodyThere(Text nick, const std::vector<std::string>& lines) = 0;
    /// The server takes nothing from him there: these lines are lost.
    virtual void OnRefused(Text channel, int code, const std::vector<std::string>& lines) = 0;

    std::unique_ptr<Palavrix::IrcClient> m_client; // null before he knows where the chat is
    std::vector<std::string> m_channels;           // that he is to be in

private:
    struct Posted
    {
        std::string target, line;
        uint64_t question = 0; // whose answer confirms it; 0: none was asked yet
    };

    void ListenToClient();
    void Resume();
    void ConfirmPosted();
    void PauseAfter(const Failure& why);
    void TakeHistory(const std::string& line);
    void TakeRefusal(const Palavrix::IrcMessage& message);
    void TakeNickRefusal();

    Connections m_hears;
    std::string m_nick; // his own, which another device may have
    std::vector<Posted> m_posted;
    std::vector<std::string> m_historyAsked; // channels, whose answers come in turn
    int m_historyDepth = 0;
    std::vector<ChatMessage> m_history; // while it comes
    int m_failures = 0;                 // since a connection has held
    int m_alias = 0;                    // that he tries next
    int m_refusals = 0;                 // of his names, since he has called
    double m_inSince = 0.0;             // seconds since the start, as the next; 0: he isn't connected
    double m_reconnectAt = 0.0;         // seconds since the start
};
