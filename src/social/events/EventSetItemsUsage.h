// How many items a member may still use up while a set of an alliance's event lasts.
#pragma once

#include "items/eItemCategory.h"

#include <string>
#include <vector>

class Fields;
class ItemInfo;
class PackedText;

struct ItemUsage
{
    eItemCategory Item{};
    int Subtype1 = 0, Subtype2 = 0;
    int Limit = -1; // how many of these items a member may still use; -1: no limit

    bool IsForSameItem(const ItemInfo& item) const;
    std::string Pack() const;
    void Load(const std::string& text);
    void Pack(PackedText& f);
    void Describe(Fields& f);
};

struct EventSetItemsUsage
{
    bool bActive = false;         // whether the player is in the event, so that used items count
    int limit = -1;               // how many items of all kinds together a member may still use
    std::vector<ItemUsage> items; // the kinds of items that also have a limit of their own

    /// Returns the table's limits for a new set.
    static EventSetItemsUsage Load();

    bool IsLimitReached() const { return limit == 0; }
    // At rest: nothing calls this yet
    bool CanUseItem(const ItemInfo& item) const { return !bActive || UsesLeft(item) > 0; }
    /// Returns how many more of this item may be used; a very high number if it has no limit.
    int UsesLeft(const ItemInfo& item) const;
    /// Counts a use. Returns false if the item isn't limited.
    bool Use(const ItemInfo& item, int amount);

    std::string Pack() const;
    void Load(const std::string& text);
    void Describe(Fields& f);
};
