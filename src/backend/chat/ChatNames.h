// Players' names in the chat: "Oak" becomes "user-Oak-", and "user-Oak_alias_2-" on another device.
#pragma once

#include <string>

namespace ChatNames {

/// Returns the user name of the player with this name in the chat; empty if the name doesn't belong to a player.
std::string NickName(const std::string& nick);
std::string IrcNickName(const std::string& userName);
/// Returns the player's name in the chat for a further device, by that device's number.
std::string Alias(const std::string& userName, int number);

}
