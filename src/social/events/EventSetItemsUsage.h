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
    int Limit = -1; // that are left; -1: as many as he likes

    bool Is(const ItemInfo& item) const;
    std::string Pack() const;
    void Load(const std::string& text);
    void Pack(PackedText& f);
    void Describe(Fields& f);
};

struct EventSetItemsUsage
{
    bool bActive = false;         // he is where items count
    int limit = -1;               // of all kinds together
    std::vector<ItemUsage> items; // kinds with a limit of their own

    /// As the table has it, for a set that begins.
    static EventSetItemsUsage Load();

    bool IsLimitReached() const { return limit == 0; }
    bool CanUseItem(const ItemInfo& item) const { return !bActive || UsesLeft(item) > 0; }
    /// How many more of that one; any number where nothing is said.
    int UsesLeft(const ItemInfo& item) const;
    /// False where it didn't count.
    bool Use(const ItemInfo& item, int amount);

    std::string Pack() const;
    void Load(const std::string& text);
    void Describe(Fields& f);
};
