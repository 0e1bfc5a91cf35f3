#include "screens/team/PanelMenuItemSelectBoostObject.h"

#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "game/GameManager.h"
#include "player/PlayerData.h"
#include "player/inventory/PlayerInventory.h"
#include "ui/shared/CountdownLabel.h"
#include "ui/shared/PanelMenuItemObject.h"

LISTED_COMPONENT(PanelMenuItemSelectBoostObject);

void PanelMenuItemSelectBoostObject::Describe(Fields& f)
{
    Component::Describe(f);
    MEMBERS(f, spriteType, objItem, countdown);
}

void PanelMenuItemSelectBoostObject::EnableBoost(eBoostType type)
{
    constexpr const char* icons[] = {"BoostHealth", "BoostAttack", "BoostSuper", "BoostXP", "BoostCash"};
    const PlayerInventory::Stack running = PlayerData::Current().m_inventory->m_ItemsInventory.GetActive(type);
    spriteType->SetSpriteName(icons[static_cast<size_t>(type)]);
    spriteType->Object().SetActive(!running);
    countdown->Object().SetActive(running != nullptr);
    objItem->InitItem(true);
    if (!running) return;
    objItem->EnableItem(*running->Info(), false);
    countdown->Show(running->m_TimeStamp, [this, type] { EnableBoost(type); });
}
