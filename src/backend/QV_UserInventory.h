// The player's items at the backend, and the ids of all existing items.
#pragma once

#include "backend/QV_Item.h"
#include "backend/client/PastMoment.h"

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

class VXInventory;
class VXUserInventory;

struct QV_GlobalInventory
{
    std::map<std::string, std::string> items; // ids of all existing items, by the items' names
    bool isKnown = false;                     // true once the backend has sent the items' ids

    void CopyFrom(const VXInventory& inventory);
    /// Returns the item's id; empty if there is no such item.
    std::string GetItemID(const std::string& itemName) const;
    std::string GetItemName(const std::string& itemID) const;
    /// Returns an item with this name and quantity; absent if no such item exists.
    std::optional<QV_Item> CreateItem(const std::string& name, int64_t quantity) const;
};

class QV_UserInventory
{
public:
    std::string userName;
    std::vector<QV_Item> items;
    PastMoment lastTimestamp; // when the whole inventory was last received

    void CopyFrom(const VXUserInventory& inventory, int64_t now);
    /// Returns the player's item with this name; null if the player has none.
    QV_Item* GetItem(const std::string& itemName);
    QV_Item* Find(const std::string& id);
};
