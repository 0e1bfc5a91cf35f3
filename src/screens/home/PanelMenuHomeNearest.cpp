#include "screens/home/PanelMenuHomeNearest.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "player/PlayerData.h"
#include "player/save/TutorialProgressionData.h"
#include "screens/home/ReadyReward.h"
#include "screens/quests/NearestPrize.h"
#include "ui/framework/Badge.h"
#include "ui/shared/PanelMenuItemObject.h"

#include <algorithm>

LISTED_COMPONENT(PanelMenuHomeNearest);

void PanelMenuHomeNearest::Describe(Fields& f)
{
    MEMBERS(f, labelTask, labelProgress, barProgress, objPrize, objTask, objReady, objBadge,
            &PanelMenuHomeNearest::OnButton_Select);
    SKIPPED(f, m_select);
}

/// Shows nothing during the tutorial, where the player has nothing to choose.
void PanelMenuHomeNearest::Refresh()
{
    const bool isLearning = !PlayerData::Exists() || !TutorialProgressionData::IsComplete(eTutorial::UPGRADE_1);
    const std::vector<ReadyReward> ready = isLearning ? std::vector<ReadyReward>() : ReadyReward::FindAll();
    const auto nearest = isLearning ? std::nullopt : NearestPrize::Find();
    Object().SetActive(!ready.empty() || nearest);
    objReady->SetActive(!ready.empty());
    objTask->SetActive(ready.empty());
    if (!ready.empty())
        ShowReady(ready);
    else if (nearest)
        ShowTask(*nearest);
}

void PanelMenuHomeNearest::ShowReady(const std::vector<ReadyReward>& ready)
{
    std::vector<ItemInfo> items;
    for (const ReadyReward& each : ready)
        for (const RewardItem& item : each.items) items.emplace_back(item);
    const auto isBefore = [](const ItemInfo& a, const ItemInfo& b) { return ItemInfo::Compare(a, b) < 0; };
    m_select = ReadyReward::CollectAll;
    ShowPrize(*std::ranges::min_element(items, isBefore));
    objBadge->Show(static_cast<int>(ready.size()));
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
    if (m_select) m_select();
}
