#include "items/ItemInfo.h"

#include "items/RewardItem.h"

ItemInfo::ItemInfo(const RewardItem& reward)
    : Item(reward.m_ItemCategory), Subtype1(reward.m_subType1), Subtype2(reward.m_subType2), Quantity(reward.m_quantity)
{}
