// Tells which members of the player's alliance are online.
#pragma once

#include <string>

namespace WhoIsThere {

/// Asks for the present state. Members report by themselves when they come, leave or fight; lists of members ask when
/// they open.
void Ask();
bool IsOnline(const std::string& userName);

}
