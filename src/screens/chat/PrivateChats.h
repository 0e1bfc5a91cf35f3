// The player's latest private chats, and the players whom the player has blocked.
#pragma once

#include "backend/chat/QV_ChatMessage.h"

#include <memory>
#include <vector>

struct QV_User;

struct PrivateTalk
{
    std::shared_ptr<const QV_User> partner;
    std::vector<std::shared_ptr<QV_ChatMessage>> messages; // the chat's messages, the oldest first

    int NewCount() const;
};

namespace PrivateChats {

/// Returns the user with their present name; if it is unknown, with `name`.
std::shared_ptr<const QV_User> FindUser(const std::string& userName, const std::string& name);
/// Returns the chats in the order in which they began.
std::vector<PrivateTalk> All();
/// Returns the chat with this partner, which may have no messages yet.
PrivateTalk ChatWith(const std::shared_ptr<const QV_User>& partner);
int NewCount();
void MarkRead(const PrivateTalk& talk);

/// Whether the player can use private chats, for which the game needs a server.
bool CanTalk();
bool IsBlocked(const QV_User& user);
/// Blocks a player after a question, or unblocks them without one.
void ToggleBlocked(const std::shared_ptr<const QV_User>& user);

}
