// Players have names of their own in the chat: "Oak" is "user-Oak-" there, and "user-Oak_alias_2-" on a further device.
#pragma once

#include <string>

namespace ChatNames {

/// The player's own name; empty for whoever is none.
std::string NickName(const std::string& nick);
std::string IrcNickName(const std::string& userName);
/// For one more device, by its number.
std::string Alias(const std::string& userName, int number);

}
