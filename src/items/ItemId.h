// Identifies an item: its category, and two subtypes whose meaning depends on the category. Also the rules that the
// tables have for all items that are kept in stacks, whatever table they come from.
#pragma once

#include "items/eItemCategory.h"

#include <cstddef>
#include <functional>

struct ItemId
{
    eItemCategory category = eItemCategory::NONE;
    int subtype1 = -1; // -1 for a category without subtypes
    int subtype2 = -1;

    bool operator==(const ItemId&) const = default;
};

template <> struct std::hash<ItemId>
{
    size_t operator()(const ItemId& id) const noexcept
    {
        auto part = [](auto value) { return static_cast<size_t>(static_cast<unsigned>(value)); };
        return part(id.category) << 40 ^ part(id.subtype1) << 20 ^ part(id.subtype2);
    }
};

struct ItemRules
{
    ItemId id;
    int most = 0;  // how many of the item the player may hold without a pass that allows more
    int worth = 0; // the value of one item: the experience in a material, what a kit heals, the energy in a refill
    int tier = 0;
    int sellingCost = 10; // cash that the player gets for selling one item
    int kind = 0;         // for kits and boosts: which kind of kit or boost the item is
};
