// The kinds of things that the player keeps in stacks: how they are limited, and how the save writes them.
#pragma once

#include "items/ItemId.h"

#include <span>
#include <string_view>

struct StackKind
{
    eItemCategory category;
    int section; // of the packed inventory
    /// A stack as text: 1 and 2 are its subtypes, q its quantity, e when it expires, t its time stamp; anything else
    /// stands for itself. Without a quantity, each one is written by itself.
    std::string_view layout;
    bool growsWithPass = true; // a subscription pass allows more
    bool movesToStash = true;  // what is too much when the pass ends

    static std::span<const StackKind> All();
    static const StackKind* Of(eItemCategory category); // null for what isn't kept so
    /// Without what its category doesn't count.
    static ItemId Normalized(const ItemId& id);

    bool Has(char part) const { return layout.find(part) != std::string_view::npos; }
};
