// What every record of an item starts with.
#pragma once

#include "items/eItemCategory.h"

#include <string>

class ItemBase
{
public:
    ItemBase(eItemCategory category = eItemCategory::NONE) : m_ItemCategory(category) {}

    eItemCategory m_ItemCategory;
    std::string m_ItemKey; // of catalogue records
};
