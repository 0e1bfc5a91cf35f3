// So many of some item, as rewards, the store and popups show it: a value.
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
    // The amount of a currency is its value, and there is one of it.
    explicit ItemInfo(const RewardItem& reward);
    explicit ItemInfo(const GachaItem& item);
    /// Of a product; for lists, currencies keep their amount as the quantity.
    static ItemInfo Of(eItemCategory category, int subtype1, int subtype2, int quantity);

    eItemCategory Item = eItemCategory::NONE;
    int Subtype1 = 0;
    int Subtype2 = 0;
    int Value = 0; // of one of them: what a kit heals, the experience in a material, an amount of currency
    std::vector<int> Parts; // of an amount that was counted together: what bonuses add is rounded for each of them
    int Quantity = 0;
    int QuantityMax = 0; // that the player may hold; 0 or -1 where that isn't known
    int Tier = 0;
    bool Recursive = false;
    std::string override_id;

    ItemId Id() const { return {Item, Subtype1, Subtype2}; }
    /// Of the same kind and worth, however many.
    bool operator==(const ItemInfo& other) const;
    /// Counts the other one in, where it is the same thing: the amount of currencies and experience, and how many there
    /// are of everything else.
    bool Merge(const ItemInfo& other);
    /// Counted into the same thing, or behind the last one.
    void AddTo(std::vector<ItemInfo>& items) const;
    /// The order of lists: below 0 where the first one comes before the second.
    static int Compare(const ItemInfo& a, const ItemInfo& b);
    std::string ToString() const;

    std::string Pack() const;
    /// False for a text with too few numbers. An empty one changes nothing.
    [[nodiscard]] bool Load(const std::string& text);
    void Pack(PackedText& f);
};
