#include "screens/store/PanelPopupStoreBundleSimple.h"

#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "items/tables/ItemTables.h"
#include "ui/shared/ItemName.h"
#include "ui/shared/PanelMenuItemObject.h"

#include <algorithm>

LISTED_COMPONENT(PanelPopupStoreBundleSimple);

void PanelPopupStoreBundleSimple::Describe(Fields& f)
{
    PanelPopupStoreItemInfo::Describe(f);
    MEMBERS(f, exclusiveObjContents, exclusiveGridContents, scrollBundle, gridBundle);
}

void PanelPopupStoreBundleSimple::LoadBundle(const BundlePack& bundle)
{
    std::vector<GachaItem> items = bundle.m_BundleItems;
    const auto isExclusive = [](const GachaItem& item) {
        return item.m_ItemCategory == eItemCategory::CHARACTERS || item.m_ItemCategory == eItemCategory::PROFILE_ICONS;
    };
    const auto others = std::ranges::stable_partition(items, isExclusive).begin();
    const bool isSomebodyIn = others != items.begin();
    exclusiveObjContents->SetActive(isSomebodyIn);
    if (isSomebodyIn) objItem->DisableItem();
    PanelMenuItemObject::ShowAll(*exclusiveGridContents, {items.begin(), others});
    PanelMenuItemObject::ShowAll(*gridBundle, {others, items.end()});
    for (PanelMenuItemObject* tile : gridBundle->Object().GetAllInChildren<PanelMenuItemObject>())
        ItemName::Show(*tile, *tile->Info(), ItemName::Use::Shown);
    scrollBundle->ResetPosition();
}
