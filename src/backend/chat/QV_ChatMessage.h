// A chat message as the game stores and shows it. Text from other players is treated as plain text.
#pragma once

#include "backend/client/PastMoment.h"
#include "engine/base/NamedEnum.h"

#include <cstdint>
#include <memory>
#include <string>

// Types of channels. `Global` isn't used: the channel that all players join has the type `Group`. No screen shows that
// channel, so it needs no type of its own.
NAMED_ENUM(ChatChannelType, None = -1, UserToUser, Group, Global, Clan, Alias)

struct QV_ChatMessage
{
    ChatChannelType msgType = ChatChannelType::None; // type of the channel
    std::string fromName, displayName;
    std::string toName, toDisplayName; // the player to whom a private message was written
    std::string message;
    PastMoment timeStampSec;
    std::string id;        // the sender's name and the line's number; no two messages have the same id
    bool bHistory = false; // true if the message was written before the player joined the channel
    bool bIsNew = true;    // true until the player has seen the message; false for the player's own messages

    bool IsValid() const { return !id.empty() && !message.empty(); }
    bool IsMatched(const std::string& uName) const;
    bool IsMine() const;
    /// Returns the other player of a private talk.
    const std::string& Partner() const { return IsMine() ? toName : fromName; }

    /// Returns the text that the player has typed as one line of limited length, with asterisks instead of offensive
    /// words and web addresses.
    static std::string Clean(const std::string& typed);
    /// Writes the message as a text without ">", so that several messages can be stored in one text with ">" between
    /// them.
    std::string Pack() const;
    /// Reads a message that Pack() has written. Null if the text is invalid.
    static std::shared_ptr<QV_ChatMessage> Unpack(const std::string& packed);
};
