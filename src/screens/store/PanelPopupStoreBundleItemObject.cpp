#include "screens/store/PanelPopupStoreBundleItemObject.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/widgets/Label.h"
#include "shop/StoreDataItem.h"
#include "ui/shared/PanelMenuItemObject.h"

LISTED_COMPONENT(PanelPopupStoreBundleItemObject);

void PanelPopupStoreBundleItemObject::Describe(Fields& f) { MEMBERS(f, objItem, labelDesc, labelDuration); }

/// Of a bundle that is bought once, nothing needs to be said.
static std::string WhenItComes(const GachaItem& item, const StoreDataItem& product)
{
    if (!product.m_inhouseSubscription) return {};
    if (!item.isRecursive) return Texts::Get(product.IsSubscribed() ? "k_BUTTON_COLLECTED" : "k_RIGHT_NOW");
    return Texts::Format("k_REWARD_RECURSIVE_TOTAL", product.m_inhouseSubscriptionDays * item.m_quantity);
}

void PanelPopupStoreBundleItemObject::EnableItem(const GachaItem& item, const StoreDataItem& product)
{
    const ItemInfo info(item);
    objItem->InitItem(false);
    objItem->EnableItem(info, false);
    labelDesc->SetText(PanelMenuItemObject::GetTitle(info));
    labelDuration->SetText(WhenItComes(item, product));
}
