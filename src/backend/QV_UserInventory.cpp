/*
 * Translates the backend's item lists into the game's own: a catalogue that maps item names to ids
 * and back, and the items a user holds. CreateItem needs the catalogue to be filled first, since
 * it takes the id from there.
 */
#include "backend/QV_UserInventory.h"

#include "backend/client/VXInventory.h"
#include "backend/client/VXUser.h"

#include <algorithm>

QV_Item QV_Item::Create(const VXUserInventoryItem& item)
{
    return {.name = item.name, .quantity = item.units, .id = item.id, .attributes = item.attribs};
}

void QV_GlobalInventory::CopyFrom(const VXInventory& inventory)
{
    isKnown = true;
    // Adds unknown names only; a name that is already listed keeps its first id.
    for (const VXInventoryItem& item : inventory.items) items.try_emplace(item.name, item.id);
}

std::string QV_GlobalInventory::GetItemID(const std::string& itemName) const
{
    const auto item = items.find(itemName);
    return item == items.end() ? std::string() : item->second;
}

std::string QV_GlobalInventory::GetItemName(const std::string& itemID) const
{
    const auto item = std::ranges::find(items, itemID, &std::pair<const std::string, std::string>::second);
    return item == items.end() ? std::string() : item->first;
}

std::optional<QV_Item> QV_GlobalInventory::CreateItem(const std::string& name, int64_t quantity) const
{
    const std::string id = GetItemID(name);
    // Refuses names outside the catalogue and quantities below 1.
    if (id.empty() || quantity < 1) return std::nullopt;
    return QV_Item{.name = name, .quantity = quantity, .id = id};
}

void QV_UserInventory::CopyFrom(const VXUserInventory& inventory, int64_t now)
{
    lastTimestamp = now;
    // Holds the owner's id if there is one, and the user name otherwise.
    userName = inventory.owner->id.empty() ? inventory.owner->UserName() : inventory.owner->id;
    // The list is rebuilt, so pointers from GetItem or Find must not be kept across this call.
    items.clear();
    for (const auto& [id, item] : inventory.items) items.push_back(QV_Item::Create(item));
}

QV_Item* QV_UserInventory::GetItem(const std::string& itemName)
{
    const auto item = std::ranges::find(items, itemName, &QV_Item::name);
    return item == items.end() ? nullptr : &*item;
}

QV_Item* QV_UserInventory::Find(const std::string& id)
{
    const auto item = std::ranges::find(items, id, &QV_Item::id);
    return item == items.end() ? nullptr : &*item;
}
