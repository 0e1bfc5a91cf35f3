// One thing that a reward may give.
#pragma once

#include "items/ItemBase.h"

struct QV_Item;

// At rest: the packed form, and the drawing from pools.
class RewardItem : public ItemBase
{
public:
    RewardItem() = default;
    RewardItem(eItemCategory category, int subType1, int subType2, int quantity, float probability = 1.0f);
    /// From what the backend says that the player owns. Of no category where its name makes no sense.
    explicit RewardItem(const QV_Item& item);

    int m_subType1 = 0; // which item of its category
    int m_subType2 = 0;
    int m_quantity = 0;
    float m_probability = 1.0f; // exactly 1: it is always given
};
