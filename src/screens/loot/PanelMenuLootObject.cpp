/*
 * Turns the player's stock of one kind of loot case into a tile. EnableGacha reads the count, the
 * shards and the timer once, so it has to run again to show later changes. It also stores the
 * kind, which a tap then passes on.
 */
#include "screens/loot/PanelMenuLootObject.h"

#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "items/tables/Gacha.h"
#include "player/PlayerData.h"
#include "player/inventory/PlayerInventory.h"
#include "screens/frame/LootClaim.h"
#include "ui/shared/CountdownLabel.h"
#include "ui/shared/PanelMenuItemObject.h"

LISTED_COMPONENT(PanelMenuLootObject);

void PanelMenuLootObject::Describe(Fields& f)
{
    MEMBERS(f, objItem, labelName, barShards, countdown, objOpen, labelShards, &PanelMenuLootObject::OnButton_Select);
    SKIPPED(f, m_type);
}

void PanelMenuLootObject::EnableGacha(const Gacha& gacha)
{
    m_type = gacha.m_eGachaCollectionType;
    const LootCases& cases = PlayerData::Current().m_inventory->m_ItemsInventory.m_LootCases;
    const LootCases::TimedGacha* timed = cases.GetTimedGacha(m_type);
    int count = cases.GetGachaQuantity(m_type), shards = cases.GetGachaShards(m_type);
    ItemInfo info(eItemCategory::GACHA, static_cast<int>(m_type), 0, 0, 0);
    info.Quantity = count;
    objItem->InitItem(false);
    objItem->EnableItem(info, false);
    objItem->ToggleInput(false);
    labelName->SetText(PanelMenuItemObject::GetTitle(info));
    // With one case or more, only objOpen shows. At zero, the countdown depends on a timer and the
    // bar on m_IsShardGacha.
    objOpen->SetActive(count > 0);
    countdown->Object().SetActive(count == 0 && timed);
    if (count == 0 && timed) countdown->Show(timed->readyAt);
    barShards->Object().SetActive(count == 0 && gacha.m_IsShardGacha);
    // The limit counts as at least 1, so a limit of 0 can't divide by zero. 30 shards of 120 fill
    // the bar to 0.25.
    barShards->SetValue(static_cast<float>(shards) / static_cast<float>(std::max(gacha.m_MaxShardLimit, 1)), false);
    labelShards->SetText(Text::Format("{0}/{1}", shards, gacha.m_MaxShardLimit));
}

void PanelMenuLootObject::OnButton_Select()
{
    if (!LootClaim::Show(m_type)) objItem->OnButton_Select();
}
