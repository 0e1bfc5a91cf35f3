#include "items/ItemInfo.h"
#include "player/PlayerData.h"
#include "player/inventory/PlayerInventory.h"
#include "screens/MadeUpPlayer.h"
#include "screens/loot/PanelPopupOwnedItem.h"
#include "screens/loot/PanelPopupStashedItem.h"
#include "ui/framework/MenuScreens.h"
#include "ui/framework/Popups.h"

class PanelMenuLoot;
class PanelMenuLootObject;

static void ShowStashed()
{
    Popups::Open<PanelPopupStashedItem>(MadeUpPlayer().m_inventory->GetStashList().front()->m_id);
}

void LootScreens()
{
    ComponentTypes::RegisterListed<PanelMenuLootObject>();
    MenuScreens::List<PanelMenuLoot>({.state = UIManager::MenuState::LOOT});
    Popups::List<PanelPopupOwnedItem>(
        [] { Popups::Open<PanelPopupOwnedItem>(ItemInfo(eItemCategory::BOOSTS, 7, 0, 0, 1)); });
    Popups::List<PanelPopupStashedItem>(ShowStashed);
}
