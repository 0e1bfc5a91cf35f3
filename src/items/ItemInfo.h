// So many of some item, as rewards, the store and popups show it: a value.
#pragma once

#include "items/eItemCategory.h"

class RewardItem;

// At rest: the worth of an item, which the catalogues know, and the order of items in lists.
class ItemInfo
{
public:
    ItemInfo() = default;
    explicit ItemInfo(const RewardItem& reward);

    eItemCategory Item = eItemCategory::NONE;
    int Subtype1 = 0;
    int Subtype2 = 0;
    int Quantity = 0;
};
