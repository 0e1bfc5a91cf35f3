/*
 * Makes the loot screens known to the rest of the game: it registers their components, lists the
 * menu and its popups, and connects the notices and the odds to the code that shows them. The
 * listed popups come with functions that open them with fixed example content. ShowOdds serves
 * both the list and the real event.
 */
#include "items/ItemInfo.h"
#include "items/kinds/GachaType.h"
#include "items/tables/ItemTables.h"
#include "player/PlayerData.h"
#include "player/inventory/PlayerInventory.h"
#include "screens/MadeUpPlayer.h"
#include "screens/loot/PanelPopupBatchOverdriveReward.h"
#include "screens/loot/PanelPopupItemGachaEarly.h"
#include "screens/loot/PanelPopupItemGachaInfo.h"
#include "screens/loot/PanelPopupOwnedItem.h"
#include "screens/loot/PanelPopupSelectReward.h"
#include "services/analytics/Reports.h"
#include "shop/StoreDataManager.h"
#include "ui/framework/MenuScreens.h"
#include "ui/framework/PanelNotification.h"
#include "ui/framework/popups/Popups.h"
#include "ui/shared/PanelMenuItemObject.h"
#include "ui/shared/PanelPopupItemInfo.h"

// The names are enough for the registration below, so the headers of these classes aren't
// included.
class AutoOpenGachaController;
class LootBatchButtons;
class PanelMenuLoot;
class PanelMenuLootClaim;
class PanelMenuLootGachaObject;
class PanelMenuLootItems;
class PanelMenuLootOpen;
class PanelMenuLootReroll;
class PanelMenuLootSelectObject;
class PanelMenuLootStashObject;
class PanelPopupItemGachaInfoObject;
class VaultMonitor;

static void ShowOdds(const Gacha& gacha)
{
    // The store finds products by item, so the case is first turned into one. A case without a
    // product isn't reported, but its odds are shown all the same.
    const ItemInfo item = ItemInfo::Of(eItemCategory::GACHA, static_cast<int>(gacha.m_eGachaCollectionType), 0, 1);
    if (const StoreDataItem* product = StoreDataManager::Current().GetStoreDataItem(item))
        Reports::Record("OnLootcase_Reward_Viewed",
                        {{"isOffer", !product->m_devPayload.empty()}, {"pack", product->m_ItemID}});
    Popups::Open<PanelPopupItemGachaInfo>(gacha);
}

static void ShowRewardChoice()
{
    // The made-up player gets one case of this kind before its rewards are shown.
    MadeUpPlayer().m_inventory->m_ItemsInventory.m_LootCases.AddGacha(GachaType::CHOICE_WRESTLERS, 1);
    Popups::Open<PanelPopupSelectReward>(LootOpening::ItemsToChooseFrom(GachaType::CHOICE_WRESTLERS));
}

static void ShowBatch()
{
    std::vector<ItemInfo> characters;
    // Five characters that differ in their first subtype alone, 2 to 6.
    for (int name : {2, 3, 4, 5, 6}) characters.push_back(ItemInfo::Of(eItemCategory::CHARACTERS, name, 2, 1));
    Popups::Open<PanelPopupBatchOverdriveReward>(characters, LootBatch{.opened = 10, .total = 25, .size = 10});
}

/// Shows the notice that the player has got a title or an icon.
static void ShowNotice(const std::string& message, const ItemId& id)
{
    const std::string portrait = PanelMenuItemObject::GetPortrait(id.category, id.subtype1);
    const std::string icon = PanelMenuItemObject::GetIcon(id.category, id.subtype1, id.subtype2);
    // The portrait wins: the icon is passed on only if there is no portrait, so a notice doesn't
    // carry both.
    PanelNotification::AddRewardMessage(message, portrait.empty() ? icon : "", portrait);
}

void LootScreens()
{
    ComponentTypes::RegisterListed<AutoOpenGachaController, LootBatchButtons, PanelMenuLootClaim,
                                   PanelMenuLootGachaObject, PanelMenuLootItems, PanelMenuLootOpen, PanelMenuLootReroll,
                                   PanelMenuLootSelectObject, PanelMenuLootStashObject, PanelPopupItemGachaInfoObject,
                                   VaultMonitor>();
    // Being static, both connections are made once, however often this function runs, and last
    // until the program ends.
    static const Connection notices = ItemInventory::OnNotice.Connect(ShowNotice);
    static const Connection odds = PanelPopupItemInfo::OnShowOdds.Connect(ShowOdds);
    MenuScreens::List<PanelMenuLoot>({.state = UIManager::MenuState::LOOT});
    Popups::List<PanelPopupOwnedItem>(
        [] { Popups::Open<PanelPopupOwnedItem>(ItemInfo(eItemCategory::BOOSTS, 7, 0, 0, 1)); });
    Popups::List<PanelPopupItemGachaEarly>(
        [] { Popups::Open<PanelPopupItemGachaEarly>(*ItemTables::Current().GetGacha(GachaType::MAIN_EVENT)); });
    // Goes through ShowOdds instead of opening the popup directly, so this way in also records the
    // report if the store has the case.
    Popups::List<PanelPopupItemGachaInfo>([] { ShowOdds(*ItemTables::Current().GetGacha(GachaType::MAIN_EVENT)); });
    Popups::List<PanelPopupSelectReward>(ShowRewardChoice);
    Popups::List<PanelPopupBatchOverdriveReward>(ShowBatch);
}
