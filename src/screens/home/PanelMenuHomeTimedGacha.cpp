/*
 * Makes one page for each type in `cases`, which is ready if its quantity is above 0 and otherwise
 * counts down to readyAt. The pages and `cases` share their order, which is how a press finds the
 * type of the visible page.
 */
#include "screens/home/PanelMenuHomeTimedGacha.h"

#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "player/PlayerData.h"
#include "player/inventory/PlayerInventory.h"
#include "screens/loot/PanelMenuLoot.h"
#include "screens/store/PanelMenuStore.h"
#include "services/analytics/Reports.h"
#include "services/remotedata/GameBalancingPlugin.h"
#include "ui/framework/HomeClickTracker.h"

LISTED_COMPONENT(PanelMenuHomeTimedGacha);

static constexpr GachaType cases[] = {GachaType::DAILY, GachaType::HOURLY};

std::vector<PanelMenuHomeWidget::Entry> PanelMenuHomeTimedGacha::Entries()
{
    std::vector<Entry> entries;
    // The default is 0, so the tile stays hidden unless the balancing data sets this to 1.
    if (GameBalancingPlugin::GetVariableValue("ENABLE_TIME_GACHA_WIDGET", 0) != 1) return entries;
    PlayerInventory& inventory = *PlayerData::Current().m_inventory;
    inventory.UpdateByClock();
    for (GachaType type : cases) {
        const LootCases::TimedGacha* timed = inventory.m_ItemsInventory.m_LootCases.GetTimedGacha(type);
        // One missing case removes both pages. If only DAILY were left out, HOURLY would become
        // page 0, and a press would look up cases[0], which is DAILY.
        if (!timed) return {};
        bool isReady = timed->quantity > 0;
        entries.push_back({.title = Texts::Get("k_HOME_WIDGET_LOOT"),
                           .item = ItemInfo(eItemCategory::GACHA, static_cast<int>(type), 0, 0, 0),
                           .info = Texts::Get("k_HOME_WIDGET_OPEN"),
                           .end = isReady ? 0 : timed->readyAt,
                           .isReady = isReady});
    }
    return entries;
}

void PanelMenuHomeTimedGacha::OnButton_Select()
{
    GachaType type = cases[Current()];
    HomeClickTracker::CountClick(&ClickData::DailyLoot);
    Reports::Record("OnHomeMenuFreeLoot");
    if (PanelMenuLoot::ShowLootClaim(type)) return;
    // without a case to open, leads to the store, which lists this kind of case
    PanelMenuStore::ShowStoreCategory(eItemCategory::GACHA, static_cast<int>(type));
}
