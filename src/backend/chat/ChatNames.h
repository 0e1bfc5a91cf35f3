// Players' names in the chat: "Oak" becomes "user-Oak-", and "user-Oak_alias_2-" on another device.
#pragma once

#include <string>

namespace ChatNames {

/// Returns the user name of the player with this name in the chat; empty if the name doesn't belong to a player.
std::string NickName(const std::string& nick);
std::string IrcNickName(const std::string& userName);
/// Returns the name that the player has in the chat on a further device, by that device's number. Each device needs its
/// own, since the chat refuses a name that is in use.
std::string Alias(const std::string& userName, int number);

}
