// The start of every record of an item.
#pragma once

#include "items/eItemCategory.h"

#include <string>

class ItemBase
{
public:
    ItemBase(eItemCategory category = eItemCategory::NONE) : m_ItemCategory(category) {}

    /// Returns where items of this category stand in mixed lists: lower numbers come first.
    static int GetItemOrder(eItemCategory category);

    eItemCategory m_ItemCategory;
    std::string m_ItemKey; // the item's key; only in records of the catalogue
};
