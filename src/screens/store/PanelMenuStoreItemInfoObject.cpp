#include "screens/store/PanelMenuStoreItemInfoObject.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/widgets/Label.h"
#include "player/rewards/RewardAnalyser.h"
#include "ui/shared/PanelMenuItemObject.h"

LISTED_COMPONENT(PanelMenuStoreItemInfoObject);

void PanelMenuStoreItemInfoObject::Describe(Fields& f)
{
    MEMBERS(f, objItem, labelDesc, labelTotal, &PanelMenuStoreItemInfoObject::OnButton_Select);
}

void PanelMenuStoreItemInfoObject::EnableItem(const ItemInfo& info, const std::string& when)
{
    objItem->InitItem(false);
    objItem->EnableItem(info, false);
    objItem->ToggleInput(false);
    for (const auto& number : {objItem->objInfo, objItem->objCount}) number->SetActive(false); // it stands beside them
    const std::string title = PanelMenuItemObject::GetTitle(info);
    labelDesc->SetText(when.empty() ? title : title + "\n" + when);
    const bool isMoney = info.Item == eItemCategory::CURRENCY;
    const int money = when.empty() ? RewardAnalyser::WithBonuses(info) : info.Value; // what comes later may bring less
    const int count = isMoney ? money : info.Quantity;
    labelTotal->SetText(count > 1 ? Texts::Fill(isMoney ? "{0:n0}" : "x{0:n0}", count) : "");
}

void PanelMenuStoreItemInfoObject::OnButton_Select() { objItem->OnButton_Select(); }
