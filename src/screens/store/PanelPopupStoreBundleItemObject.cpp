#include "screens/store/PanelPopupStoreBundleItemObject.h"

#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/widgets/Label.h"
#include "screens/store/StoreWords.h"
#include "ui/shared/PanelMenuItemObject.h"

LISTED_COMPONENT(PanelPopupStoreBundleItemObject);

void PanelPopupStoreBundleItemObject::Describe(Fields& f)
{
    MEMBERS(f, objItem, labelDesc, labelDuration, &PanelPopupStoreBundleItemObject::OnButton_Select);
}

void PanelPopupStoreBundleItemObject::EnableItem(const GachaItem& item, const StoreDataItem& product)
{
    const ItemInfo info(item);
    objItem->InitItem(false);
    objItem->EnableItem(info, false);
    if (!StoreWords::ComesAtOnce(item, product)) objItem->ShowWithoutBonus();
    labelDesc->SetText(PanelMenuItemObject::GetTitle(info));
    labelDuration->SetText(StoreWords::WhenItComes(item, product));
}

void PanelPopupStoreBundleItemObject::OnButton_Select() { objItem->OnButton_Select(); }
