// What all items of a category have in common. A new category is a row of ItemKind.cpp; only what depends on the single
// item is worked out where it is asked for.
#pragma once

#include "items/eItemCategory.h"

struct ItemKind
{
    eItemCategory category;
    const char* icon = "Check"; // of the sprites
    // Keys of its texts; empty without one.
    const char* title = "";
    const char* description = "";
    const char* source = "Playing"; // where it comes from: k_SOURCE_Playing
    float progress = 0.0f;          // how far one of them brings the player, when two saves are compared
    const char* badge = "";         // sprite in the corner of its icon; empty without one

    /// A plain one for what has no row.
    static const ItemKind& Of(eItemCategory category);
};
