// An item that the backend keeps for the player.
#pragma once

#include <cstdint>
#include <map>
#include <string>

struct VXUserInventoryItem;

struct QV_Item
{
    std::string name; // the item's category and its two subtypes, separated by back-quotes: "BOOSTS`5`0"
    int64_t quantity = 0;
    std::string id = {}; // the item's id at the backend
    std::map<std::string, std::string> attributes = {};

    static QV_Item Create(const VXUserInventoryItem& item);
};
