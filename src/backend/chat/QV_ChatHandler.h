// The player's chat: the channels, sending and receiving lines, and the notices by which games tell each other what has
// changed. QV_AsyncMultiplayer owns it and raises its events.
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
    // Tags of custom notices: the receiver was given something, or was invited to an alliance.
    static constexpr const char *GiftTag = "IN_R", *InviteTag = "INT_R";
    /// Whether the game sends notices to other games, and reads theirs. False during fights.
    static inline bool SilentMessagingEnable = false;

    QV_ChatHandler();
    /// Sets the chat's address, and the id of the player's clan; the id is empty if the player is in none.
    void RefreshChannelsConnected(const ChatConnectionInfo& info, Text clan_id);
    void Update();
    /// Leaves the chat. The object can't be used afterwards.
    void Clear();

    std::vector<Channel> chatChannels;
    /// Returns the channel with this name, with or without "#". Null if the player isn't in it.
    Channel GetChannel(Text name) const;
    Channel GetChannel(ChannelType channelType) const;
    /// Whether the server has let the player into the channel.
    bool IsChannelConnected(Text name) const;
    /// Joins a channel. OnJoinChatChannelSuccessEvent tells when the player is in it.
    void JoinChatChannel(Text name, const ReplyTag& tag);
    void LeaveChatChannel(Text name);
    /// Fetches lines from before the player joined the channel. Those of the clan's channel are fetched anyway.
    void GetChatHistory(const QV_ChatChannel& channel);

    /// Whether the player may write a line at this time by the server's clock. After each line, there is a short pause.
    bool IsAvailable(int64_t timestamp) const;
    /// Adds the line to the channel at once, and sends it until the server has it.
    bool SendMessage(const QV_ChatChannel& channel, Text message);
    /// Sends a line to another player. If that player is away, the line waits; a third waiting line is refused, and
    /// OnChatMessageSentFailureEvent is raised with the code LinesWait.
    bool SendPrivateMessage(Text uName, Text dName, Text message);
    /// Marks everything that this user has written to the player as read.
    void MarkRead(Text userName) { m_privateTalks.MarkRead(userName); }
    static constexpr int LinesWait = -1;

    /// Asks whether a user is online. The answer also raises OnChatUserOnlineStatus.
    // At rest: a screen that shows whether a user is online
    void IsUserOnline(Text uName, std::function<void(Text uName, bool isOnline)> callback);
    /// Mutes a user in all channels. Returns false if nothing has changed.
    bool BanUser(Text uName);
    bool UnbanUser(Text uName) { return m_people.Unban(uName); }
    bool IsBanned(Text uName) const { return m_people.IsBanned(uName); }
    /// Finds a user with whom the player talks, by any of their names. Null until the servers have answered; then the
    /// event for new chat lines is raised.
    ChatPeople::User WhoIs(Text uName);

    /// Tells the clan's members whether the player is available. Players aren't while they fight, or while the game
    /// sleeps.
    void SendStatus(bool isOnline);
    /// Asks the clan's members whether they are available. Only those who are away answer.
    void AskStatus() { SendNoticeToMembers(ChatLine::Notice::AskStatus, {}); }
    void HandleApplicationPause(bool isPaused);

    // --- Notices that make other members' games read changed data again:

    /// Tells the clan's members that its activities have changed.
    void SendActivityRefresh();
    /// Tells the clan's members that its shared data has changed: the texts with these keys, or all if none are given.
    void SendClanSaveDataRefresh(const std::vector<std::string>& keys, Text tag);
    /// Tells the clan's members that its scores have changed.
    void SendClanProfileScoresRefresh();
    /// Tells the clan's members that the scores on a league's board have changed.
    void SendLeaderboardRefresh(Text league_id, int64_t lb_timestamp, Text lb_id, Text tag);
    /// These send data that only the game understands to the games of the clan's members, of everybody in a channel
    /// (such as that of a war, which its two clans share), or of one user. There, OnChatCustomDataRefreshEvent passes
    /// it on.
    void SendCustomRefresh(Text customData, Text tag);
    void SendCustomRefresh(const QV_ChatChannel& channel, Text customData, Text tag);
    void SendUserCustomRefresh(Text uName, Text customData, Text tag);
    /// These tell the game of the player `toUserName` to fetch something again: that player's messages, the requests to
    /// join that player's clan, or that player's invitations.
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
    void OnChannelEntered(const Channel& channel);
    bool IsMe(Text userName) const;
    bool CanSay() const;
    int64_t NextNumber() const;
    /// Sends what the player has typed, in as many lines as the text needs.
    void Say(QV_ChatChannel& channel, Text target, Text typed, Text toName, Text toDisplayName);
    void Take(QV_ChatChannel& channel, const Message& message);
    void ReceiveLine(const ChatMessage& line, const ChatLine::Talk& talk, bool isHistory);
    void ReceiveNotice(const Channel& channel, Text from, const ChatLine::Told& told);
    bool IsFromMember(const Channel& channel, Text from) const;
    void Refuse(const Message& message, bool isFull);
    Message FindOwnMessage(const QV_ChatChannel& channel, Text line) const;
    void RefreshUsers(QV_ChatChannel& channel);
    void RefreshChangedChannels();
    void AskNextOnline();
    void ReportNewMessages();
    void SendNoticeToMembers(ChatLine::Notice notice, const std::vector<std::string>& fields);
    void SendNoticeToUser(Text userName, ChatLine::Notice notice, const std::vector<std::string>& fields);
    void DropLinesOf(Text userName);

    std::string m_myName, m_clanId;
    const Channel m_private;
    PrivateTalkStore m_privateTalks;
    ChatPeople m_people;
    Connections m_fromStore;
    ChatRefreshes m_refreshes;
    std::map<std::string, ReplyTag> m_joining; // tags of the requests to join channels, by the channels' names
    int64_t m_lastNumber = 0;                  // number of the player's last line
    int64_t m_saidOn = 0;                      // when the player wrote last, in seconds since 1970
    // when this object was created; all earlier lines come from the server's history
    const PastMoment m_beganOn;
    bool m_isOnline = true;
    double m_pausedAt = 0.0; // when the game was paused, in seconds since the start
    // when another device of the player was noticed in the chat, in seconds since the start
    double m_twinFoundAt = -1e9;

    struct OnlineQuestion
    {
        std::string userName;
        std::function<void(Text, bool)> callback;
    };
    // users of whom the game wants to know whether they are online; it has only asked for the first one yet
    std::vector<OnlineQuestion> m_onlineQuestions;

    // messages that are reported at the end of the frame
    std::vector<std::pair<Channel, Message>> m_news;
    std::vector<Channel> m_changed;
    int m_changes = 0; // how often the lists of users have changed in this frame
    static constexpr int mostRefreshes = 10;
};
