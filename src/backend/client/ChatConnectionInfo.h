// The chat's address, the player's name there, and the player's channels.
#pragma once

#include <string>
#include <vector>

struct ChatConnectionInfo
{
    std::string server_addr, username, password, nick;
    std::vector<std::string> channels; // names of the player's channels, with a "#" in front
};
