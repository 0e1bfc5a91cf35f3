// A place where players talk, with what was said there lately. All private talks share one.
#pragma once

#include "backend/chat/QV_ChatMessage.h"

#include <deque>
#include <memory>
#include <unordered_set>
#include <vector>

class QV_ChatChannel
{
public:
    using ChannelType = ChatChannelType;
    using Message = std::shared_ptr<QV_ChatMessage>;

    static constexpr int MessagesMinLimit = 5;

    ChannelType channelType = ChannelType::None;
    std::string name;                     // with a "#" in front
    std::vector<std::string> users;       // whose games are connected to it, by their user names
    std::vector<std::string> usersOnline; // those of them who are at their games
    std::vector<Message> messages;        // the oldest first

    int MessageCount() const { return static_cast<int>(messages.size()); }
    int NewMessagesCount() const;
    bool HasUser(const std::string& uName) const;

    /// The message is there, or was.
    bool IsMessagePresent(const std::string& id) const { return m_known.contains(id); }
    /// Among the others, by its time. False for one that was there before.
    bool AddMessage(const Message& message);
    void RemoveMessage(const Message& message);

    int MessagesMaxLimit() const { return m_messagesMaxLimit; }
    /// Older ones beyond it go, also from the clan's feed. A limit below six changes nothing.
    void SetMessagesLimit(int max);

private:
    Message LeastMissed() const;
    void Trim();

    int m_messagesMaxLimit = 50;
    std::deque<std::string> m_lately;        // the ids of what came last,
    std::unordered_set<std::string> m_known; // to be found fast
};
