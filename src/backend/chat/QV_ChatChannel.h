// A chat channel with its recent messages. All private talks together form one channel.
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
    std::string name;                     // the channel's name, with a "#" in front
    std::vector<std::string> users;       // user names of players whose games are connected to the channel
    std::vector<std::string> usersOnline; // user names of those players in the channel who aren't away
    std::vector<Message> messages;        // the channel's recent messages, the oldest first

    // At rest: a screen that shows the number of messages
    int MessageCount() const { return static_cast<int>(messages.size()); }
    int NewMessagesCount() const;
    bool HasUser(const std::string& uName) const;

    /// Returns whether the message is in the channel, or was there earlier.
    bool IsMessagePresent(const std::string& id) const { return m_known.contains(id); }
    /// Adds a message, sorted by time. Returns false if the channel has it already, or had it before.
    bool AddMessage(const Message& message);
    void RemoveMessage(const Message& message);

    int MessagesMaxLimit() const { return m_messagesMaxLimit; } // At rest: a setting for the number of messages
    /// Sets how many messages the channel keeps, and removes older ones, also from the clan's feed. Limits below six
    /// are ignored.
    void SetMessagesLimit(int max);

private:
    Message MessageToRemove() const;
    void Trim();

    int m_messagesMaxLimit = 50;
    std::deque<std::string> m_lately;        // ids of the latest messages, the oldest first
    std::unordered_set<std::string> m_known; // ids of the latest messages, stored so that one can be found fast
};
