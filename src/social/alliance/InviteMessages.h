// Alliances that want the player write to his inbox.
#pragma once

#include <string>

class QV_ClanInvites;

namespace InviteMessages {

/// Each of them once.
void Take(const QV_ClanInvites& invites);
/// He can still accept it.
bool IsOpen(const std::string& inviteID);

}
