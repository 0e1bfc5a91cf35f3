// One thing that a loot case, a pool or a bundle may hold.
#pragma once

#include "items/ItemBase.h"

// At rest: its weight, and who may draw it.
class GachaItem : public ItemBase
{
public:
    int m_subType1 = 0; // which item of its category
    int m_subType2 = 0;
};
