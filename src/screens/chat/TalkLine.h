// One message of a chat, with the texts that a list shows.
#pragma once

#include "engine/base/Color.h"

#include <cstdint>
#include <string>

struct QV_ChatMessage;
struct QV_User;

struct TalkLine
{
    std::string userName;
    std::string name, role; // escaped for labels with markup
    Color roleColor;
    std::string text; // as it was typed, not escaped
    int64_t time = 0; // in seconds since 1970
    bool isMine = false;

    /// Makes a line from a message. The sender may be a member of the player's alliance or anybody else.
    static TalkLine Of(const QV_User& user, std::string text, int64_t time);
    static TalkLine Of(const QV_ChatMessage& message);
    /// Whether the sender is online, as far as the player's alliance knows.
    bool IsOnline() const;
};
