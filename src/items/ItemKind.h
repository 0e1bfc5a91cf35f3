// What all items of a category have in common, such as their icon and their texts. A new category needs a row in
// ItemKind.cpp.
#pragma once

#include "items/eItemCategory.h"

struct ItemKind
{
    eItemCategory category;
    const char* icon = "Check"; // name of the sprite that stands for the category
    // Keys of the category's texts. A text may be missing. {0} in the title's key stands for the item's first subtype:
    // for its name in capitals or, if it has no name, for its number
    const char* title = "";
    const char* description = ""; // key of the description; empty: the title's key with the ending "_desc"
    // end of the key of the text that tells where players get the item: k_SOURCE_Playing
    const char* source = "Playing";
    float progress = 0.0f;  // how much one such item counts as progress when two saves are compared
    const char* badge = ""; // sprite in the corner of the item's icon; empty: none
    bool isFramed = true;   // whether the icon has a frame
    // whether this is money or points: the item's value is then the amount, and its quantity is 1
    bool isAmount = false;
    /// The names of the subtypes; null if they are only numbers, or if there are none.
    struct Subtypes
    {
        const EnumTable& (*first)() = nullptr;
        const EnumTable& (*second)() = nullptr;
        bool isInKeys = true; // whether keys of the price catalogue contain the names of the subtypes
    };
    Subtypes subtypes = {};

    /// Returns what the items of that category have in common; a default if the category has no row in the table.
    static const ItemKind& Of(eItemCategory category);
};
