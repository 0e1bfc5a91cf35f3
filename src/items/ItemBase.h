// What every record of an item starts with.
#pragma once

#include "items/eItemCategory.h"

// At rest: the key that catalogue records have, and their order in lists.
class ItemBase
{
public:
    eItemCategory m_ItemCategory = eItemCategory::NONE;
};
