#include "screens/store/PanelMenuStoreItemInfoObject.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/widgets/Label.h"
#include "items/ItemInfo.h"
#include "player/rewards/RewardAnalyser.h"
#include "screens/store/StoreWords.h"
#include "ui/shared/PanelMenuItemObject.h"

LISTED_COMPONENT(PanelMenuStoreItemInfoObject);

void PanelMenuStoreItemInfoObject::Describe(Fields& f)
{
    MEMBERS(f, objItem, labelDesc, labelTotal, &PanelMenuStoreItemInfoObject::OnButton_Select);
}

void PanelMenuStoreItemInfoObject::EnableItem(const GachaItem& item, const StoreDataItem& product)
{
    const ItemInfo info(item);
    const bool comesAtOnce = StoreWords::ComesAtOnce(item, product);
    objItem->InitItem(false);
    objItem->EnableItem(info, false);
    if (!comesAtOnce) objItem->ShowWithoutBonus();
    objItem->ToggleInput(false);
    // hides the tile's own numbers, since the number stands beside the tile
    for (const auto& number : {objItem->objInfo, objItem->objCount}) number->SetActive(false);
    const std::string title = PanelMenuItemObject::GetTitle(info), when = StoreWords::WhenItComes(item, product);
    labelDesc->SetText(when.empty() ? title : title + "\n" + when);
    const bool isMoney = info.Item == eItemCategory::CURRENCY;
    const int money = comesAtOnce ? RewardAnalyser::WithBonuses(info) : info.Value;
    const int count = isMoney ? money : info.Quantity;
    labelTotal->SetText(count > 1 ? Texts::Fill(isMoney ? "{0:n0}" : "x{0:n0}", count) : "");
}

void PanelMenuStoreItemInfoObject::OnButton_Select() { objItem->OnButton_Select(); }
