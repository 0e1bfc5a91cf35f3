#include "screens/store/PanelPopupStoreBundleChoice.h"

#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "engine/ui/widgets/UiBounds.h"
#include "screens/store/PanelMenuStoreGroupObject.h"
#include "shop/Till.h"

#include <algorithm>

LISTED_COMPONENT(PanelPopupStoreBundleChoice);

void PanelPopupStoreBundleChoice::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, scrollItems, groupItems);
}

/// Makes the popup only as wide as the products need.
void PanelPopupStoreBundleChoice::FitWidth()
{
    constexpr int edges = 24, least = 700;
    const Vec4 products = UiBounds::OfChildren(groupItems->Object());
    auto &window = *scrollItems->Object().Parent()->Get<Widget>(), &frame = *Object().FindDeep("frame")->Get<Widget>();
    const int spare = std::clamp(window.Width() - ToInt(products.z - products.x) - edges, 0, frame.Width() - least);
    for (Widget* widget : {&window, &frame}) widget->SetWidth(widget->Width() - spare);
}

void PanelPopupStoreBundleChoice::ShowPopup(const std::vector<StoreDataItem>& products)
{
    groupItems->EnableGroup("", products);
    FitWidth();
    scrollItems->ResetPosition();
    untilDestroyed.Add(Till::OnStoreItemPurchaseSuccessEvent, this, [this, products](const StoreDataItem& bought, int) {
        if (std::ranges::count(products, bought.m_ItemID, &StoreDataItem::m_ItemID) > 0) ClosePopup(true);
    });
}
