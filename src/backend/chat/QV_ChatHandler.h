// The talk between players, as the rest of the game sees it.
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

struct QV_ChatMessage
{
    std::string id, fromName, displayName, message;
    int64_t timeStampSec = 0;
    bool bHistory = false; // it was said before the player came
    bool bIsNew = true;

    bool IsValid() const { return !id.empty() && !message.empty(); }
};

class QV_ChatChannel
{
public:
    std::string name; // with a "#" in front
    std::vector<std::string> usersOnline;
};

/// At rest: the connection to the chat server, which nobody reaches. Whoever builds it adds what its screens need.
class QV_ChatHandler
{
public:
    static inline bool SilentMessagingEnable = false; // whether games may tell each other what is new
    static inline bool ReConnectEnable = false;

    std::vector<std::shared_ptr<QV_ChatChannel>> chatChannels;

    bool IsConnected() const { return false; }
    void Clear() {}
    bool SendMessage(const QV_ChatChannel&, const std::string& /* message */) { return false; }
    /// Other members look anew at the clan's activities, at their messages, or at who wants to join.
    void SendActivityRefresh() {}
    void SendNotificationRefresh(const std::string& /* userName */) {}
    void SendClanJoiningRequestRefresh(const std::string& /* userName */) {}
    /// They read these keys of what the clan shares.
    void SendClanSaveDataRefresh(const std::vector<std::string>& /* keys */, const std::string& /* tag */) {}
};
