// One item that a loot case, a pool or a bundle may contain.
#pragma once

#include "items/ItemBase.h"

class Fields;

class GachaItem : public ItemBase
{
public:
    GachaItem() = default;
    GachaItem(eItemCategory category, int subType1, int subType2, int quantity)
        : ItemBase(category), m_subType1(subType1), m_subType2(subType2), m_quantity(quantity)
    {}

    bool IsSame(const GachaItem& other) const
    {
        return m_ItemCategory == other.m_ItemCategory && m_subType1 == other.m_subType1 &&
               m_subType2 == other.m_subType2;
    }
    /// Whether players of that level may get the item. If XpLevelMaxCap is below XpLevelRequired, it counts as equal to
    /// it, so only players of exactly that level get the item.
    bool IsFor(int playerLevel) const
    {
        int cap = XpLevelMaxCap < 0 ? playerLevel : XpLevelMaxCap < XpLevelRequired ? XpLevelRequired : XpLevelMaxCap;
        return XpLevelRequired <= playerLevel && playerLevel <= cap;
    }
    void Describe(Fields& f);

    int m_subType1 = 0; // identifies the item within its category, like m_subType2
    int m_subType2 = 0;
    int m_quantity = 0;
    int m_probability = 0; // the item's weight in an option of a loot case that lists its items itself (OPTION_ITEM)
    int m_Weight = 0;      // the item's weight in a draw from a pool
    bool m_featured = false;
    int XpLevelRequired = 0;         // lowest level at which players may get the item
    int XpLevelMaxCap = -1;          // highest level at which players may get the item; -1: no limit
    bool isRecursive = false;        // in a bundle: the item is given again every day
    bool isSubscriptionPass = false; // in a bundle: the item is given with each renewal of the subscription
};
