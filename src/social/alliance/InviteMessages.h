// Alliances that want the player write to his inbox.
#pragma once

#include "engine/base/Event.h"

#include <string>

class QV_ClanInvites;

namespace InviteMessages {

/// Puts each invitation into the inbox once.
void Take(const QV_ClanInvites& invites);
/// All from that alliance go: he has joined it, or it has invited him again.
void Forget(const std::string& clanId);
/// The player can still accept the invitation.
bool IsOpen(const std::string& inviteID);
/// The last one from that alliance that he can still accept. Empty where there is none.
std::string OpenFrom(const std::string& clanId);
/// The player has pressed news of one.
[[clang::no_destroy]] inline constinit Event<> OnShowEvent;

}
