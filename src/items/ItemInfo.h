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
    // Converts a reward. For a currency, Value then contains the amount, and the quantity is 1.
    explicit ItemInfo(const RewardItem& reward);
    explicit ItemInfo(const GachaItem& item);
    /// Returns an item with the values that the tables have for it. For a currency, `quantity` is the amount.
    static ItemInfo Of(eItemCategory category, int subtype1, int subtype2, int quantity);

    eItemCategory Item = eItemCategory::NONE;
    int Subtype1 = 0;
    int Subtype2 = 0;
    int Value = 0; // the value of one item: what a kit heals, the experience in a material, an amount of currency
    // the single amounts that were added up to Value; they are kept, since bonuses are rounded for each of them
    std::vector<int> Parts;
    int Quantity = 0;
    int QuantityMax = 0; // how many of the item the player may hold; 0 or -1 if that isn't known
    int Tier = 0;
    bool Recursive = false;  // At rest: code that reads it
    std::string override_id; // At rest: code that gives the item with this id instead

    ItemId Id() const { return {Item, Subtype1, Subtype2}; }
    /// Whether both are the same item. Their quantities may differ. Their values must be equal, except for currencies
    /// and points.
    bool operator==(const ItemInfo& other) const;
    /// Adds `other` if it is the same item: the amounts of currencies and experience, and the quantities of everything
    /// else. Returns false for another item.
    bool Merge(const ItemInfo& other);
    /// Adds this item to the entry of `items` for the same item, or appends it if there is none.
    void AddTo(std::vector<ItemInfo>& items) const;
    /// Compares two items for sorted lists: the result is below 0 if the first one comes first.
    static int Compare(const ItemInfo& a, const ItemInfo& b);
    std::string ToString() const;

    std::string Pack() const;
    /// Reads the item from a packed text. Returns false if the text has too few numbers; an empty text changes nothing.
    [[nodiscard]] bool Load(const std::string& text);
    void Pack(PackedText& f);
};
