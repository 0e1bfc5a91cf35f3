#include "screens/loot/PanelPopupStashedItem.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/widgets/Label.h"
#include "player/PlayerData.h"
#include "player/inventory/PlayerInventory.h"
#include "ui/shared/CountdownLabel.h"

LISTED_COMPONENT(PanelPopupStashedItem);

static PlayerInventory& Inventory() { return *PlayerData::Current().m_inventory; }

void PanelPopupStashedItem::Describe(Fields& f)
{
    PanelPopupItemInfo::Describe(f);
    MEMBERS(f, buttonClaim, buttonSell, labelSell, countdown, &PanelPopupStashedItem::OnButton_Claim,
            &PanelPopupStashedItem::OnButton_Sell);
    SKIPPED(f, m_id);
}

/// Where in the stash they are.
static std::vector<size_t> PlacesOf(const ItemId& id)
{
    std::vector<size_t> places;
    const std::vector<PlayerInventory::Stack>& stash = Inventory().GetStashList();
    for (size_t place = 0; place < stash.size(); ++place)
        if (stash[place]->m_id == id) places.push_back(place);
    return places;
}

void PanelPopupStashedItem::ShowPopup(const ItemId& id)
{
    m_id = id;
    std::vector<size_t> places = PlacesOf(id);
    if (places.empty()) return ClosePopup(true);
    const OwnedStack& first = *Inventory().GetStashList()[places[0]];
    ItemInfo info = first.InfoOfAll();
    info.Quantity = static_cast<int>(places.size());
    info.QuantityMax = 0;
    PanelPopupItemInfo::ShowPopup(info);
    labelSource->SetText({});
    int worth = PlayerInventory::CheckSellStashItem(first) * info.Quantity;
    buttonClaim->SetActive(Inventory().CheckClaimStashItem(first, 1));
    buttonSell->SetActive(worth > 0);
    labelSell->SetText(Texts::Format("k_STASH_SELL", worth));
    countdown->Show(first.m_Timer.m_TimeInSeconds, [this] { ShowPopup(m_id); });
}

void PanelPopupStashedItem::OnButton_Claim()
{
    Inventory().ClaimStashItems(PlacesOf(m_id));
    ShowPopup(m_id);
}

void PanelPopupStashedItem::OnButton_Sell()
{
    Inventory().SellStashItems(PlacesOf(m_id));
    ClosePopup(true);
}
