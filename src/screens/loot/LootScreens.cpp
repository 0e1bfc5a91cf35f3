#include "items/ItemInfo.h"
#include "items/kinds/GachaType.h"
#include "items/tables/ItemTables.h"
#include "player/PlayerData.h"
#include "player/inventory/PlayerInventory.h"
#include "screens/MadeUpPlayer.h"
#include "screens/loot/PanelPopupBatchOverdriveReward.h"
#include "screens/loot/PanelPopupItemGachaInfo.h"
#include "screens/loot/PanelPopupOwnedItem.h"
#include "screens/loot/PanelPopupSelectReward.h"
#include "screens/loot/PanelPopupStashedItem.h"
#include "ui/framework/MenuScreens.h"
#include "ui/framework/Popups.h"
#include "ui/shared/PanelPopupItemInfo.h"

class AutoOpenGachaController;
class LootBatchButtons;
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

static void ShowChoice()
{
    MadeUpPlayer().m_inventory->m_ItemsInventory.m_LootCases.AddGacha(GachaType::CHOICE_WRESTLERS, 1);
    Popups::Open<PanelPopupSelectReward>(LootOpening::Offer(GachaType::CHOICE_WRESTLERS));
}

static void ShowBatch()
{
    std::vector<ItemInfo> characters;
    for (int name : {2, 3, 4, 5, 6}) characters.push_back(ItemInfo::Of(eItemCategory::CHARACTERS, name, 2, 1));
    Popups::Open<PanelPopupBatchOverdriveReward>(characters, LootBatch{.opened = 10, .total = 25, .size = 10});
}

void LootScreens()
{
    ComponentTypes::RegisterListed<AutoOpenGachaController, LootBatchButtons, PanelMenuLootClaim,
                                   PanelMenuLootGachaObject, PanelMenuLootOpen, PanelMenuLootReroll,
                                   PanelMenuLootSelectObject, PanelPopupItemGachaInfoObject, VaultMonitor>();
    static const Connection odds = PanelPopupItemInfo::OnShowOdds.Connect(ShowOdds);
    MenuScreens::List<PanelMenuLoot>({.state = UIManager::MenuState::LOOT});
    Popups::List<PanelPopupOwnedItem>(
        [] { Popups::Open<PanelPopupOwnedItem>(ItemInfo(eItemCategory::BOOSTS, 7, 0, 0, 1)); });
    Popups::List<PanelPopupItemGachaInfo>([] { ShowOdds(*ItemTables::Current().GetGacha(GachaType::MAIN_EVENT)); });
    Popups::List<PanelPopupStashedItem>(ShowStashed);
    Popups::List<PanelPopupSelectReward>(ShowChoice);
    Popups::List<PanelPopupBatchOverdriveReward>(ShowBatch);
}
