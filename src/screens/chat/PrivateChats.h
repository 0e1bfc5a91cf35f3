// With whom the player has talked in private lately, and whom he doesn't want to hear any more.
#pragma once

#include "backend/chat/QV_ChatMessage.h"

#include <memory>
#include <vector>

struct QV_User;

struct PrivateTalk
{
    std::shared_ptr<const QV_User> partner;
    std::vector<std::shared_ptr<QV_ChatMessage>> messages; // the oldest first

    int NewCount() const;
};

namespace PrivateChats {

/// Whatever he is called by now, or else by the name that he gave.
std::shared_ptr<const QV_User> WhoIs(const std::string& userName, const std::string& name);
/// In the order in which they began.
std::vector<PrivateTalk> All();
/// Without any messages where they haven't talked yet.
PrivateTalk With(const std::shared_ptr<const QV_User>& partner);
int NewCount();
void HasRead(const PrivateTalk& talk);

/// There is a chat in which they could.
bool CanTalk();
bool IsBlocked(const QV_User& user);
/// Asks him first, unless he lets him speak again.
void ToggleBlocked(const std::shared_ptr<const QV_User>& user);

}
