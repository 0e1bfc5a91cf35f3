#include "items/GachaItem.h"

#include "engine/base/Fields.h"

void GachaItem::Describe(Fields& f)
{
    MEMBERS(f, m_ItemCategory, m_subType1, m_subType2, m_quantity, m_probability, m_featured, XpLevelRequired,
            XpLevelMaxCap, m_Weight, isRecursive, isSubscriptionPass);
}
