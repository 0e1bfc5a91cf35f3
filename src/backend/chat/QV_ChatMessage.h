// A line of talk as the game keeps and shows it. What strangers may have written into it is plain text.
#pragma once

#include "backend/client/PastMoment.h"
#include "engine/base/NamedEnum.h"

#include <cstdint>
#include <memory>
#include <string>

NAMED_ENUM(ChatChannelType, None = -1, UserToUser, Group, Global, Clan, Alias)

struct QV_ChatMessage
{
    ChatChannelType msgType = ChatChannelType::None; // where it was said
    std::string fromName, displayName;
    std::string toName, toDisplayName; // of a private line
    std::string message;
    PastMoment timeStampSec;
    std::string id;        // the sender and his number for it, by which nobody sees it twice
    bool bHistory = false; // it was said before the player came
    bool bIsNew = true;    // nobody has shown it to him yet; what he says himself never is

    bool IsValid() const { return !id.empty() && !message.empty(); }
    bool IsMatched(const std::string& uName) const;
    bool IsMine() const;
    /// The other one of a private line.
    const std::string& Partner() const { return IsMine() ? toName : fromName; }

    /// What somebody has typed, as others may read it.
    static std::string Clean(const std::string& typed);
    /// In one word, without a ">".
    std::string Pack() const;
    /// Null for what makes no sense.
    static std::shared_ptr<QV_ChatMessage> Unpack(const std::string& packed);
};
