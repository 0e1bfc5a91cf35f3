#include "screens/store/PanelPopupStoreBundleChoice.h"

#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "screens/store/PanelMenuStoreGroupObject.h"
#include "shop/Till.h"

LISTED_COMPONENT(PanelPopupStoreBundleChoice);

void PanelPopupStoreBundleChoice::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, scrollItems, groupItems);
}

void PanelPopupStoreBundleChoice::ShowPopup(const std::vector<StoreDataItem>& products)
{
    groupItems->EnableGroup("", products);
    scrollItems->ResetPosition();
    untilDestroyed.Add(Till::OnStoreItemPurchaseSuccessEvent, this, [this, products](const StoreDataItem& bought, int) {
        if (std::ranges::count(products, bought.m_ItemID, &StoreDataItem::m_ItemID) > 0) ClosePopup(true);
    });
}
