// Which thing: its category, and what the category's subtypes count. And what the tables say of everything that is kept
// in stacks, whatever table it comes from.
#pragma once

#include "items/eItemCategory.h"

#include <cstddef>
#include <functional>

struct ItemId
{
    eItemCategory category = eItemCategory::NONE;
    int subtype1 = -1; // -1 for a category that has none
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
    int most = 0;  // that the player may hold, without a pass that allows more
    int worth = 0; // of one: the experience in a material, what a kit heals, the energy in a refill
    int tier = 0;
    int sellingCost = 10; // in cash
    int kind = 0;         // how a kit heals, which place a boost takes
};
