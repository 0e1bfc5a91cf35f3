// Where the chat is, as whom a player comes there, and the channels that are his.
#pragma once

#include <string>
#include <vector>

struct ChatConnectionInfo
{
    std::string server_addr, username, password, nick;
    std::vector<std::string> channels; // with a "#" in front
};
