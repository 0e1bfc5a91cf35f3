// The player's place in the talk of all: his channels, what he says and hears there, and the notices by which games
// tell each other what has changed. QV_AsyncMultiplayer owns it, and raises its events.
#pragma once

#include "backend/chat/QV_ChatChannel.h"

#include <functional>

/// At rest: the connection to the chat server.
class QV_ChatHandler
{
public:
    using Text = const std::string&;
    using Channel = std::shared_ptr<QV_ChatChannel>;
    using ChannelType = ChatChannelType;

    static constexpr const char* UserToUserChannelName = "#Private";
    /// Off during fights: no notices go either way, and a connection that breaks stays so.
    static inline bool SilentMessagingEnable = false, ReConnectEnable = false;

    std::vector<Channel> chatChannels;

    bool IsConnected() const { return false; }
    bool IsConnecting() const { return false; }
    /// Whether he may say something now, by the server's time: a moment after his last line. Where he isn't connected,
    /// this connects him.
    bool IsAvailable(int64_t /* timestamp */) { return false; }
    void Clear() {}

    /// By its name, with or without its "#", or the first one of its kind. Null where he isn't in it.
    Channel GetChannel(Text /* name */) const { return nullptr; }
    Channel GetChannel(ChannelType /* channelType */) const { return nullptr; }

    /// It stands in the channel at once, and goes out again until the server has it.
    bool SendMessage(const QV_ChatChannel& /* channel */, Text /* message */) { return false; }
    /// Whoever is away finds it when he comes back. Each may be left two lines until then;
    /// OnChatMessageSentFailureEvent tells of a third.
    bool SendPrivateMessage(Text /* uName */, Text /* dName */, Text /* message */) { return false; }

    void IsUserOnline(Text /* uName */, const std::function<void(Text uName, bool isOnline)>& /* callback */) {}
    /// He isn't heard any more, nowhere. False where nothing changed.
    bool BanUser(Text /* uName */) { return false; }
    bool UnbanUser(Text /* uName */) { return false; }
    bool IsBanned(Text /* uName */) const { return false; }

    /// Others mark him as being there or not; they tell him the same of themselves.
    void SendCurrentStatus() {}
    void AskStatus() {}

    // --- Notices. Other members read anew what has changed:

    /// the clan's activities,
    void SendActivityRefresh() {}
    /// these keys of what the clan shares, or all of it,
    void SendClanSaveDataRefresh(const std::vector<std::string>& /* keys */, Text /* tag */) {}
    /// its scores,
    void SendClanProfileScoresRefresh() {}
    /// a league's board,
    void SendLeaderboardRefresh(Text /* league_id */, int64_t /* lb_timestamp */, Text /* lb_id */, Text /* tag */) {}
    /// or what only the game knows: OnChatCustomDataRefreshEvent hands it to them. A channel may be named, such as a
    /// war's, which its two clans share.
    void SendCustomRefresh(Text /* customData */, Text /* tag */) {}
    void SendCustomRefresh(const QV_ChatChannel& /* channel */, Text /* customData */, Text /* tag */) {}
    void SendUserCustomRefresh(Text /* uName */, Text /* customData */, Text /* tag */) {}
    /// One player looks at his messages, at who wants to join his clan, or at his invitations.
    void SendNotificationRefresh(Text /* toUserName */) {}
    void SendClanJoiningRequestRefresh(Text /* toUserName */) {}
    void SendInvitesRefresh(Text /* toUserName */) {}
};
