// Alliances that want the player write to his inbox.
#pragma once

#include <string>

class QV_ClanInvites;

namespace InviteMessages {

/// Each of them once.
void Take(const QV_ClanInvites& invites);
/// All from that alliance go: he has joined it, or it has invited him again.
void Forget(const std::string& clanId);
/// He can still accept it.
bool IsOpen(const std::string& inviteID);

}
