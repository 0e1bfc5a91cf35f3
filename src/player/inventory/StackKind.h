// The kinds of items that the player keeps in stacks: their limits, and their form in the save.
#pragma once

#include "items/ItemId.h"

#include <span>
#include <string_view>

struct StackKind
{
    eItemCategory category;
    int section; // index of the section of the saved inventory that contains the stacks
    /// The form of a stack as text: 1 and 2 stand for its subtypes, q for its quantity, e for its expiry, t for its
    /// time stamp; other characters stand for themselves. Without a quantity, each item is written separately.
    std::string_view layout;
    bool growsWithPass = true; // whether a subscription pass raises the limit
    bool movesToStash = true;  // whether items beyond the limit move to the stash when a pass ends

    static std::span<const StackKind> All();
    // how items of this category are stacked; null if they aren't kept in stacks
    static const StackKind* Of(eItemCategory category);
    /// Removes subtypes from the id that make no difference for this category.
    static ItemId Normalized(const ItemId& id);

    bool Has(char part) const { return layout.find(part) != std::string_view::npos; }
};
