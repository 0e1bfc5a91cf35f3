// An item and how many of it, as rewards, the store and popups show it. A plain value that can be copied.
#pragma once

#include "items/ItemId.h"

#include <string>
#include <vector>

class GachaItem;
class PackedText;
class RewardItem;

class ItemInfo
{
public:
    ItemInfo() = default;
    ItemInfo(eItemCategory item, int subtype1, int subtype2, int value, int tier);
    // For currencies, the amount is the value, and the quantity is 1.
    explicit ItemInfo(const RewardItem& reward);
    explicit ItemInfo(const GachaItem& item);
    /// Describes a product. For lists, currencies keep their amount as the quantity.
    static ItemInfo Of(eItemCategory category, int subtype1, int subtype2, int quantity);

    eItemCategory Item = eItemCategory::NONE;
    int Subtype1 = 0;
    int Subtype2 = 0;
    int Value = 0; // the value of one item: what a kit heals, the experience in a material, an amount of currency
    std::vector<int> Parts; // the amounts that were added up to this one, since bonuses are rounded for each of them
    int Quantity = 0;
    int QuantityMax = 0; // how many the player may hold; 0 or -1 if that isn't known
    int Tier = 0;
    bool Recursive = false;
    std::string override_id;

    ItemId Id() const { return {Item, Subtype1, Subtype2}; }
    /// Whether both are the same item with the same value; the quantity may differ.
    bool operator==(const ItemInfo& other) const;
    /// Adds the other info if it is about the same item: the amounts of currencies and experience, and the quantities
    /// of everything else. False for another item.
    bool Merge(const ItemInfo& other);
    /// Adds this to the entry for the same item, or else appends it.
    void AddTo(std::vector<ItemInfo>& items) const;
    /// Compares two items for sorted lists: the result is below 0 if the first one comes first.
    static int Compare(const ItemInfo& a, const ItemInfo& b);
    std::string ToString() const;

    std::string Pack() const;
    /// False for a text with too few numbers. An empty text changes nothing.
    [[nodiscard]] bool Load(const std::string& text);
    void Pack(PackedText& f);
};
