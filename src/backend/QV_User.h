// Another player, as a server knows him.
#pragma once

#include <string>

struct QV_User
{
    std::string userName; // his alone
    std::string name;     // as he is called
    bool bIsBot = false;  // the game has made him up
};
