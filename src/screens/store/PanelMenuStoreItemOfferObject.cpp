#include "screens/store/PanelMenuStoreItemOfferObject.h"

#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/widgets/ScrollView.h"
#include "items/tables/ItemTables.h"
#include "screens/store/PanelMenuStoreItemInfoObject.h"
#include "screens/store/StoreWords.h"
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
    const StoreDataItem& product = ProductForSale();
    const std::vector<GachaItem> items = StoreWords::ItemsIn(product);
    auto rows = Rows::MakeRows<PanelMenuStoreItemInfoObject>(
        *gridContents, "03_UI_Assets/Prefabs/Menu/PanelMenuStoreItemInfoObject", items.size());
    for (size_t i = 0; i < rows.size(); ++i) rows[i]->EnableItem(items[i], product);
    gridContents->Reposition();
    scrollContents->ResetPosition();
}
