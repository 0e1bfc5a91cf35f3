// The base of all records of items: the item's category and its key.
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
    std::string m_ItemKey; // the item's key in the price list; set only in the records of the catalogue of items
};
