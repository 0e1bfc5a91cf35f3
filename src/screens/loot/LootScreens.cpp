#include "items/ItemInfo.h"
#include "items/kinds/GachaType.h"
#include "items/tables/ItemTables.h"
#include "player/PlayerData.h"
#include "player/inventory/PlayerInventory.h"
#include "screens/MadeUpPlayer.h"
#include "screens/loot/PanelPopupItemGachaInfo.h"
#include "screens/loot/PanelPopupOwnedItem.h"
#include "screens/loot/PanelPopupStashedItem.h"
#include "ui/framework/MenuScreens.h"
#include "ui/framework/Popups.h"
#include "ui/shared/PanelPopupItemInfo.h"

class AutoOpenGachaController;
class PanelMenuLoot;
class PanelMenuLootClaim;
class PanelMenuLootGachaObject;
class PanelMenuLootOpen;
class PanelMenuLootReroll;
class PanelMenuLootSelectObject;
class PanelPopupItemGachaInfoObject;
class VaultMonitor;

static void ShowStashed()
{
    Popups::Open<PanelPopupStashedItem>(MadeUpPlayer().m_inventory->GetStashList().front()->m_id);
}

static void ShowOdds(const Gacha& gacha) { Popups::Open<PanelPopupItemGachaInfo>(gacha); }

void LootScreens()
{
    ComponentTypes::RegisterListed<AutoOpenGachaController, PanelMenuLootClaim, PanelMenuLootGachaObject,
                                   PanelMenuLootOpen, PanelMenuLootReroll, PanelMenuLootSelectObject,
                                   PanelPopupItemGachaInfoObject, VaultMonitor>();
    static const Connection odds = PanelPopupItemInfo::OnShowOdds.Connect(ShowOdds);
    MenuScreens::List<PanelMenuLoot>({.state = UIManager::MenuState::LOOT});
    Popups::List<PanelPopupOwnedItem>(
        [] { Popups::Open<PanelPopupOwnedItem>(ItemInfo(eItemCategory::BOOSTS, 7, 0, 0, 1)); });
    Popups::List<PanelPopupItemGachaInfo>([] { ShowOdds(*ItemTables::Current().GetGacha(GachaType::MAIN_EVENT)); });
    Popups::List<PanelPopupStashedItem>(ShowStashed);
}
