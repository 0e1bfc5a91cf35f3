// The player's place in the talk of all: his channels, what he says and hears there, and the notices by which games
// tell each other what has changed. QV_AsyncMultiplayer owns it, and raises its events.
#pragma once

#include "backend/chat/ChatHandler.h"
#include "backend/chat/ChatPeople.h"
#include "backend/chat/ChatRefreshes.h"
#include "backend/chat/PrivateTalkStore.h"
#include "backend/client/ReplyTag.h"

#include <functional>

class QV_ChatHandler final : public ChatHandler
{
public:
    using Channel = std::shared_ptr<QV_ChatChannel>;
    using ChannelType = ChatChannelType;

    static constexpr const char* UserToUserChannelName = "#Private";
    // Of custom notices: somebody has given him something, or has invited him to his alliance.
    static constexpr const char *GiftTag = "IN_R", *InviteTag = "INT_R";
    /// Off during fights: no notices go either way.
    static inline bool SilentMessagingEnable = false;

    QV_ChatHandler();
    /// Where the chat is, as the backend has told, and which clan is his; empty: none.
    void RefreshChannelsConnected(const ChatConnectionInfo& info, Text clan_id);
    void Update();
    /// The player leaves the chat, and this is of no use afterwards.
    void Clear();

    std::vector<Channel> chatChannels;
    /// By its name, with or without its "#", or the first one of its kind. Null where he isn't in it.
    Channel GetChannel(Text name) const;
    Channel GetChannel(ChannelType channelType) const;
    /// The server has let him in.
    bool IsChannelConnected(Text name) const;
    /// OnJoinChatChannelSuccessEvent tells once he is in it.
    void JoinChatChannel(Text name, const ReplyTag& tag);
    void LeaveChatChannel(Text name);
    /// What was said there before. His clan's is asked for anyway.
    void GetChatHistory(const QV_ChatChannel& channel);

    /// Whether he may say something now, by the server's time: a moment after his last line.
    bool IsAvailable(int64_t timestamp) const;
    /// The line stands in the channel at once, and goes out again until the server has it.
    bool SendMessage(const QV_ChatChannel& channel, Text message);
    /// Whoever is away finds it when he comes back. Each may be left two lines until then;
    /// OnChatMessageSentFailureEvent tells of a third, with the code LinesWait.
    bool SendPrivateMessage(Text uName, Text dName, Text message);
    /// The player sees all that this one has said to him.
    void HasRead(Text userName) { m_privateTalks.HasRead(userName); }
    static constexpr int LinesWait = -1;

    /// OnChatUserOnlineStatus answers, too.
    void IsUserOnline(Text uName, std::function<void(Text uName, bool isOnline)> callback);
    /// The player hears nothing more of that one, nowhere. False where nothing changed.
    bool BanUser(Text uName);
    bool UnbanUser(Text uName) { return m_people.Unban(uName); }
    bool IsBanned(Text uName) const { return m_people.IsBanned(uName); }
    /// Somebody with whom he talks, by any of his names. Null before the servers have told, which is news as a line is.
    ChatPeople::User WhoIs(Text uName);

    /// Others mark him as being at his game or not: he isn't while he fights, or while the game sleeps.
    void SendStatus(bool isOnline);
    /// Whoever isn't says so again.
    void AskStatus() { TellMembers(ChatLine::Notice::AskStatus, {}); }
    void HandleApplicationPause(bool isPaused);

    // --- Notices. Other members read anew what has changed:

    /// the clan's activities,
    void SendActivityRefresh();
    /// these keys of what the clan shares, or all of it,
    void SendClanSaveDataRefresh(const std::vector<std::string>& keys, Text tag);
    /// its scores,
    void SendClanProfileScoresRefresh();
    /// a league's board,
    void SendLeaderboardRefresh(Text league_id, int64_t lb_timestamp, Text lb_id, Text tag);
    /// or what only the game knows: OnChatCustomDataRefreshEvent hands it to them. A channel may be named, such as a
    /// war's, which its two clans share.
    void SendCustomRefresh(Text customData, Text tag);
    void SendCustomRefresh(const QV_ChatChannel& channel, Text customData, Text tag);
    void SendUserCustomRefresh(Text uName, Text customData, Text tag);
    /// One player looks at his messages, at who wants to join his clan, or at his invitations.
    void SendNotificationRefresh(Text toUserName);
    void SendClanJoiningRequestRefresh(Text toUserName);
    void SendInvitesRefresh(Text toUserName);

private:
    using Message = QV_ChatChannel::Message;

    void OnConnectionComplete() override;
    void OnDisconnected(const Failure& why, bool wasConnected) override;
    void OnServerOutdated() override;
    void OnChatMsgReceived(const ChatMessage& message) override;
    void OnMsgHistoryReceived(const std::vector<ChatMessage>& messages) override;
    void OnChannelChanged(Text channel, Text nick) override;
    void OnNobodyThere(Text nick, const std::vector<std::string>& lines) override;
    void OnRefused(Text channel, int code, const std::vector<std::string>& lines) override;

    Channel AddChannel(Text name);
    void OnLetIn(const Channel& channel);
    bool IsMe(Text userName) const;
    bool CanSay() const;
    int64_t NextNumber() const;
    /// In as many lines as it needs.
    void Say(QV_ChatChannel& channel, Text target, Text typed, Text toName, Text toDisplayName);
    void Take(QV_ChatChannel& channel, const Message& message);
    void Hear(const ChatMessage& line, const ChatLine::Talk& talk, bool isHistory);
    void TakeNotice(const Channel& channel, Text from, const ChatLine::Told& told);
    bool IsFromMember(const Channel& channel, Text from) const;
    void Refuse(const Message& message, bool isFull);
    Message SaidIn(const QV_ChatChannel& channel, Text line) const;
    void RefreshUsers(QV_ChatChannel& channel);
    void RefreshLate();
    void AskNextOnline();
    void Announce();
    void TellMembers(ChatLine::Notice notice, const std::vector<std::string>& fields);
    void TellUser(Text userName, ChatLine::Notice notice, const std::vector<std::string>& fields);
    void DropLinesOf(Text userName);

    std::string m_myName, m_clanId;
    const Channel m_private;
    PrivateTalkStore m_privateTalks;
    ChatPeople m_people;
    Connections m_fromStore;
    ChatRefreshes m_refreshes;
    std::map<std::string, ReplyTag> m_joining; // by the names of channels
    int64_t m_lastNumber = 0;                  // of his lines
    int64_t m_saidOn = 0;                      // in seconds since 1970, as the next
    const PastMoment m_beganOn;                // he has heard nothing before
    bool m_isOnline = true;
    double m_pausedAt = 0.0;     // seconds since the start
    double m_twinFoundAt = -1e9; // another device of his

    struct OnlineQuestion
    {
        std::string userName;
        std::function<void(Text, bool)> callback;
    };
    std::vector<OnlineQuestion> m_onlineQuestions; // the first one is asked

    // What is told at the end of the frame.
    std::vector<std::pair<Channel, Message>> m_news;
    std::vector<Channel> m_changed;
    int m_changes = 0; // of who is there, in this frame
    static constexpr int mostRefreshes = 10;
};
