// An item that the backend keeps for the player.
#pragma once

#include <string>

// At rest: its ids and attributes.
struct QV_Item
{
    std::string name; // category, subtype and second subtype, between back-quotes
    int quantity = 0;
};
