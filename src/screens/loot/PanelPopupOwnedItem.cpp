#include "screens/loot/PanelPopupOwnedItem.h"

#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/widgets/Label.h"
#include "items/tables/ItemTables.h"
#include "player/PlayerData.h"
#include "player/inventory/PlayerInventory.h"
#include "ui/shared/BoostQuestion.h"
#include "ui/shared/CountdownLabel.h"

LISTED_COMPONENT(PanelPopupOwnedItem);

void PanelPopupOwnedItem::Describe(Fields& f)
{
    PanelPopupItemInfo::Describe(f);
    MEMBERS(f, buttonUse, objRunning, timeLeft, &PanelPopupOwnedItem::OnButton_Use);
    SKIPPED(f, m_item);
}

void PanelPopupOwnedItem::ShowPopup(const ItemInfo& info)
{
    m_item = info;
    PanelPopupItemInfo::ShowPopup(info);
    labelSource->SetText({}); // he has it
    ShowBoost();
}

/// A boost that works already isn't wasted.
void PanelPopupOwnedItem::ShowBoost()
{
    const ItemInventory& items = PlayerData::Current().m_inventory->m_ItemsInventory;
    const ItemId id{m_item.Item, m_item.Subtype1};
    const ItemRules* rules = id.category == eItemCategory::BOOSTS ? ItemTables::Current().Rules(id) : nullptr;
    ItemInventory::Stack running = rules ? items.GetActive(static_cast<eBoostType>(rules->kind)) : nullptr;
    bool isRunning = running && running->m_id.subtype1 == id.subtype1;
    buttonUse->SetActive(rules && !isRunning && items.Count(id) > 0);
    objRunning->SetActive(isRunning);
    if (isRunning) timeLeft->Show(running->m_TimeStamp, [this] { ShowBoost(); });
}

void PanelPopupOwnedItem::OnButton_Use()
{
    BoostQuestion::Use({m_item.Item, m_item.Subtype1}, Bind(this, &PanelPopupOwnedItem::Use));
}

void PanelPopupOwnedItem::Use()
{
    if (!PlayerData::Current().m_inventory->UseBoost({m_item.Item, m_item.Subtype1})) return;
    ItemInfo rest = m_item;
    --rest.Quantity;
    ShowPopup(rest);
}
