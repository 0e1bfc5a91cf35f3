#include "items/StoreItem.h"

#include "core/helpers/Utility.h"
#include "engine/base/Fields.h"
#include "items/ItemNames.h"
#include "services/pricing/PricingPlugin.h"

std::shared_ptr<PricingItem> StoreItem::GetStoreItemRef() const
{
    return m_ItemKey.empty() ? nullptr : PricingPlugin::GetItem(Utility::GetBundleIdentifier() + "." + m_ItemKey);
}

void StoreItem::InitItem(int subtype1, int subtype2)
{
    m_ItemKey = Utility::GetItemKey(m_ItemCategory, subtype1, subtype2);
}

void StoreItem::Describe(Fields& f)
{
    MEMBERS(f, m_ItemCategory, m_CostType, m_CostAmount, m_SellingCostType, m_SellingCost);
}
