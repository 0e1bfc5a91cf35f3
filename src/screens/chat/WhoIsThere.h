// Who of the player's alliance sits at his game now.
#pragma once

#include <string>

namespace WhoIsThere {

/// The others tell it by themselves when they come, go or fight. Whoever opens a list of them makes sure.
void Ask();
bool IsOnline(const std::string& userName);

}
