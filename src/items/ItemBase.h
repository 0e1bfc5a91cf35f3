// What every record of an item starts with.
#pragma once

#include "items/eItemCategory.h"

#include <string>

class ItemBase
{
public:
    ItemBase(eItemCategory category = eItemCategory::NONE) : m_ItemCategory(category) {}

    /// Where lists of different things show that category: lower ones first.
    static int GetItemOrder(eItemCategory category);

    eItemCategory m_ItemCategory;
    std::string m_ItemKey; // of catalogue records
};
