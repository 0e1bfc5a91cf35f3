// Messages in the player's inbox for invitations from alliances.
#pragma once

#include "engine/base/Event.h"

#include <string>

class QV_ClanInvites;

namespace InviteMessages {

/// Puts each invitation into the inbox once.
void AddToInbox(const QV_ClanInvites& invites);
/// Removes all messages about invitations from this alliance, because the player has joined it or it has sent a new
/// invitation.
void RemoveMessagesFrom(const std::string& clanId);
/// Whether the player can still accept the invitation.
bool IsOpen(const std::string& inviteID);
/// Returns the alliance's last invitation that the player can still accept; empty if there is none.
std::string OpenFrom(const std::string& clanId);
/// Raised when the player has pressed a notification about an invitation.
[[clang::no_destroy]] inline constinit Event<> OnShowEvent;

}
