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
    Show(PlayerData::Current().m_inventory->m_ItemsInventory.GetActive(type), icons[static_cast<size_t>(type)],
         [this, type] { EnableBoost(type); });
}

void PanelMenuItemSelectBoostObject::EnableVersusBoost()
{
    Show(PlayerData::Current().m_inventory->m_ItemsInventory.m_versusBoost.running,
         PanelMenuItemObject::GetIcon(eItemCategory::VERSUS_BOOST, 1, 0), [this] { EnableVersusBoost(); });
}

void PanelMenuItemSelectBoostObject::Show(const std::shared_ptr<OwnedStack>& running, const std::string& icon,
                                          std::function<void()> then)
{
    spriteType->SetSpriteName(icon);
    spriteType->Object().SetActive(!running);
    countdown->Object().SetActive(running != nullptr);
    objItem->InitItem(true);
    if (!running) return;
    ItemInfo drink = *running->Info();
    drink.QuantityMax = 0; // no number is shown, since the tile shows a running boost and not the player's stock
    objItem->EnableItem(drink, false);
    countdown->Show(running->m_TimeStamp, std::move(then));
}
