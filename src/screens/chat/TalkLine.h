// Something that was said, as a list shows it.
#pragma once

#include "engine/base/Color.h"

#include <cstdint>
#include <string>

struct QV_ChatMessage;
struct QV_User;

struct TalkLine
{
    std::string userName;
    std::string name, role; // as others read them, fit for a label with markup
    Color roleColor;
    std::string text; // as it was typed
    int64_t time = 0; // in seconds since 1970
    bool isMine = false;

    /// By a member of the player's alliance, or by anybody else.
    static TalkLine Of(const QV_User& user, std::string text, int64_t time);
    static TalkLine Of(const QV_ChatMessage& message);
    /// The other one sits at his game, as far as the player's alliance knows.
    bool IsOnline() const;
};
