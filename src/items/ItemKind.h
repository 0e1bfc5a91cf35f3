// What all items of a category have in common. A new category is a row of ItemKind.cpp; only what depends on the single
// item is worked out where it is asked for.
#pragma once

#include "items/eItemCategory.h"

struct ItemKind
{
    eItemCategory category;
    const char* icon = "Check"; // of the sprites
    // Keys of its texts; empty without one.
    const char* title = ""; // with {0} for its class, where it has one
    const char* description = "";
    const char* source = "Playing"; // where it comes from: k_SOURCE_Playing
    float progress = 0.0f;          // how far one of them brings the player, when two saves are compared
    const char* badge = "";         // sprite in the corner of its icon; empty without one
    bool isFramed = true;           // its icon
    bool isAmount = false;          // money or points: an item's value says how much it is, and its quantity is 1

    /// A plain one for what has no row.
    static const ItemKind& Of(eItemCategory category);
};
