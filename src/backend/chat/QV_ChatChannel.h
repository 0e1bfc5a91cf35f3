// A chat channel with its recent messages. All private talks share one.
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
    std::vector<std::string> users;       // user names of players whose games are connected to the channel
    std::vector<std::string> usersOnline; // those of them who aren't away
    std::vector<Message> messages;        // the oldest first

    int MessageCount() const { return static_cast<int>(messages.size()); } // At rest: a caller
    int NewMessagesCount() const;
    bool HasUser(const std::string& uName) const;

    /// Whether the message is in the channel, or was once.
    bool IsMessagePresent(const std::string& id) const { return m_known.contains(id); }
    /// Adds a message, sorted by time. Returns false if it was there before.
    bool AddMessage(const Message& message);
    void RemoveMessage(const Message& message);

    int MessagesMaxLimit() const { return m_messagesMaxLimit; } // At rest: a caller
    /// Removes older messages beyond the limit, also from the clan's feed. Limits below six are ignored.
    void SetMessagesLimit(int max);

private:
    Message LeastMissed() const;
    void Trim();

    int m_messagesMaxLimit = 50;
    std::deque<std::string> m_lately;        // the ids of the latest messages in their order,
    std::unordered_set<std::string> m_known; // and the same ids, to be found fast
};
