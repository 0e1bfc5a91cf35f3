// A chat message as the game stores and shows it. Text from other players is treated as plain text.
#pragma once

#include "backend/client/PastMoment.h"
#include "engine/base/NamedEnum.h"

#include <cstdint>
#include <memory>
#include <string>

// No channel is `Global`: the one that all players join counts as a group, since no screen shows it.
NAMED_ENUM(ChatChannelType, None = -1, UserToUser, Group, Global, Clan, Alias)

struct QV_ChatMessage
{
    ChatChannelType msgType = ChatChannelType::None; // type of the channel
    std::string fromName, displayName;
    std::string toName, toDisplayName; // receiver of a private line
    std::string message;
    PastMoment timeStampSec;
    std::string id;        // the sender and the line's number, so that no line is shown twice
    bool bHistory = false; // it was written before the player came
    bool bIsNew = true;    // the player hasn't seen it yet; false for their own lines

    bool IsValid() const { return !id.empty() && !message.empty(); }
    bool IsMatched(const std::string& uName) const;
    bool IsMine() const;
    /// Returns the other player of a private talk.
    const std::string& Partner() const { return IsMine() ? toName : fromName; }

    /// Returns the typed text as others may read it.
    static std::string Clean(const std::string& typed);
    /// Writes the message as a single word without ">".
    std::string Pack() const;
    /// Null if the text is invalid.
    static std::shared_ptr<QV_ChatMessage> Unpack(const std::string& packed);
};
