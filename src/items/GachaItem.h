// One thing that a loot case, a pool or a bundle may hold.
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
    /// Whether a player of that level may get it. A cap below what is required means that level only.
    bool IsFor(int playerLevel) const
    {
        int cap = XpLevelMaxCap < 0 ? playerLevel : XpLevelMaxCap < XpLevelRequired ? XpLevelRequired : XpLevelMaxCap;
        return XpLevelRequired <= playerLevel && playerLevel <= cap;
    }
    void Describe(Fields& f);

    int m_subType1 = 0; // which item of its category
    int m_subType2 = 0;
    int m_quantity = 0;
    int m_probability = 0; // its weight among the items that an option lists itself
    int m_Weight = 0;      // and in a pool
    bool m_featured = false;
    int XpLevelRequired = 0;         // of the player
    int XpLevelMaxCap = -1;          // -1: none
    bool isRecursive = false;        // of a bundle: it comes again and again
    bool isSubscriptionPass = false; // of a bundle: it comes with each renewal
};
