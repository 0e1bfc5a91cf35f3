/*
 * Picks what the strip offers and keeps the matching action for its button. Refresh() tries
 * rewards, loot cases and tasks in that order and stops at the first that it finds. The display
 * and m_select are set together, so a press does what the strip last showed; anything that has
 * changed since then appears only with the next Refresh().
 */
#include "screens/home/PanelMenuHomeNearest.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "items/tables/Gacha.h"
#include "player/PlayerData.h"
#include "player/inventory/PlayerInventory.h"
#include "player/save/TutorialProgressionData.h"
#include "screens/home/ReadyReward.h"
#include "screens/loot/PanelMenuLoot.h"
#include "screens/quests/NearestPrize.h"
#include "ui/framework/Badge.h"
#include "ui/shared/PanelMenuItemObject.h"

#include <algorithm>

LISTED_COMPONENT(PanelMenuHomeNearest);

void PanelMenuHomeNearest::Describe(Fields& f)
{
    MEMBERS(f, labelTask, labelProgress, barProgress, objPrize, objTask, objReady, labelCollect, objBadge,
            &PanelMenuHomeNearest::OnButton_Select);
    SKIPPED(f, m_select);
}

/// Shows nothing during the tutorial, where the player has nothing to choose.
void PanelMenuHomeNearest::Refresh()
{
    constexpr int mostCases = 99;
    // Also hidden while there is no player data, since the code below reads it through
    // PlayerData::Current().
    Object().SetActive(PlayerData::Exists() && TutorialProgressionData::IsComplete(eTutorial::UPGRADE_1));
    if (!Object().IsSetActive()) return;
    const LootCases& loot = PlayerData::Current().m_inventory->m_ItemsInventory.m_LootCases;
    const std::vector<ReadyReward> ready = ReadyReward::FindAll();
    const std::vector<GachaType> cases = loot.GetOwnedGacha(mostCases, eGachaTabType::ALL);
    const bool isReady = !ready.empty() || !cases.empty();
    objReady->SetActive(isReady);
    objTask->SetActive(!isReady);
    if (!ready.empty()) return ShowRewards(ready);
    if (!cases.empty()) return ShowCases(cases);
    const auto nearest = NearestPrize::Find();
    // Without a task either, the strip disappears. The next Refresh() switches it on again before
    // it looks.
    Object().SetActive(nearest.has_value());
    if (nearest) ShowTask(*nearest);
}

void PanelMenuHomeNearest::ShowReady(const ItemInfo& best, size_t count, const char* button,
                                     std::function<void()> select)
{
    m_select = std::move(select);
    ShowPrize(best);
    labelCollect->SetText(Texts::Get(button));
    objBadge->Show(static_cast<int>(count));
}

void PanelMenuHomeNearest::ShowRewards(const std::vector<ReadyReward>& ready)
{
    std::vector<ItemInfo> items;
    for (const ReadyReward& each : ready)
        for (const RewardItem& item : each.items) items.emplace_back(item);
    const auto isBefore = [](const ItemInfo& a, const ItemInfo& b) { return ItemInfo::Compare(a, b) < 0; };
    // Shows the item that ItemInfo::Compare puts first among those of all rewards. The badge
    // counts rewards, not items: two rewards with three items each show a 2.
    ShowReady(*std::ranges::min_element(items, isBefore), ready.size(), "k_HOME_COLLECT", ReadyReward::CollectAll);
}

// `cases` must not be empty, since its first one is shown and opened; Refresh() checks that.
void PanelMenuHomeNearest::ShowCases(const std::vector<GachaType>& cases)
{
    const GachaType first = cases.front();
    // The action holds its own copy of the type, since `cases` is a local of Refresh() and is gone
    // when the player presses.
    ShowReady(ItemInfo(eItemCategory::GACHA, static_cast<int>(first), 0, 0, 0), cases.size(), "k_HOME_WIDGET_OPEN",
              [first] { PanelMenuLoot::ShowLootClaim(first); });
}

void PanelMenuHomeNearest::ShowTask(const NearestPrize& nearest)
{
    m_select = nearest.openList;
    ShowPrize(nearest.task.rewards.front());
    labelTask->SetText(nearest.task.text);
    labelProgress->SetText(nearest.task.progress);
    barProgress->SetValue(nearest.task.value, false);
}

void PanelMenuHomeNearest::ShowPrize(const ItemInfo& prize)
{
    objPrize->InitItem(false);
    objPrize->EnableItem(prize, false);
    objPrize->ToggleInput(false);
}

void PanelMenuHomeNearest::OnButton_Select()
{
    // Empty until Refresh() has found something to offer; calling an empty std::function would
    // throw.
    if (m_select) m_select();
}
