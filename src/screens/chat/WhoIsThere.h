// Tells which members of the player's alliance are online.
#pragma once

#include <string>

namespace WhoIsThere {

/// Asks all members for their present state. Later, they report by themselves when they come, leave or fight. Lists of
/// members call this when they open.
void AskMembersForState();
bool IsOnline(const std::string& userName);

}
