#include "screens/store/PanelMenuStoreItemOfferObject.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/widgets/ScrollView.h"
#include "items/tables/ItemTables.h"
#include "screens/store/PanelMenuStoreItemInfoObject.h"
#include "ui/shared/Rows.h"

LISTED_COMPONENT(PanelMenuStoreItemOfferObject);

void PanelMenuStoreItemOfferObject::Describe(Fields& f)
{
    PanelMenuStoreItem::Describe(f);
    MEMBERS(f, scrollContents, gridContents);
}

void PanelMenuStoreItemOfferObject::LoadIcon()
{
    PanelMenuStoreItem::LoadIcon();
    LoadBundleContents();
}

void PanelMenuStoreItemOfferObject::LoadBundleContents()
{
    const StoreDataItem& product = ForSale();
    const BundlePack* bundle = product.Bundle();
    const std::vector<GachaItem> items = bundle ? bundle->m_BundleItems
                                                : std::vector{GachaItem(product.m_ItemCategory, product.m_subType1,
                                                                        product.m_subType2, product.Quantity())};
    auto rows = Rows::For<PanelMenuStoreItemInfoObject>(
        *gridContents, "03_UI_Assets/Prefabs/Menu/PanelMenuStoreItemInfoObject", items.size());
    for (size_t i = 0; i < rows.size(); ++i) {
        const bool comesDaily = product.m_inhouseSubscription && items[i].isRecursive;
        rows[i]->EnableItem(ItemInfo(items[i]), comesDaily ? Texts::Get("k_REWARD_RECURSIVE_TIME") : "");
    }
    gridContents->Reposition();
    scrollContents->ResetPosition();
}
