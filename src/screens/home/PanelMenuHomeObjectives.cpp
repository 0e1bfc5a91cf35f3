#include "screens/home/PanelMenuHomeObjectives.h"

#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "modes/events/EventData.h"
#include "modes/quests/QuestSystemManager.h"
#include "player/PlayerData.h"
#include "screens/quests/PanelMenuObjectives.h"
#include "ui/framework/HomeClickTracker.h"

#include <algorithm>

LISTED_COMPONENT(PanelMenuHomeObjectives);

std::vector<PanelMenuHomeWidget::Entry> PanelMenuHomeObjectives::Entries()
{
    const QuestSystemManager::EventQuest* season = QuestSystemManager::Current().GetValidSeasonQuest();
    if (!season) return {};
    const std::vector<TaskBase>& days = season->quest->m_QuestTasks;
    const auto next = std::ranges::find_if(
        days, [](const TaskBase& day) { return !day.m_IsTaskRwdBasicClaimed && !day.m_TaskDefn.m_BasicRwds.empty(); });
    if (next == days.end()) return {};
    const int count = season->quest->GetClaimCount(PlayerData::HasSeasonPass());
    const bool isReady = count > 0;
    return {{.title = Texts::Get("k_HOME_WIDGET_SEASON"),
             .item = ItemInfo(next->m_TaskDefn.m_BasicRwds.front()),
             .info = Texts::Get("k_HOME_WIDGET_READY"),
             .end = isReady ? 0 : season->event->league->EndTime(),
             .isReady = isReady,
             .count = count}};
}

void PanelMenuHomeObjectives::OnButton_Select()
{
    PanelMenuObjectives::ShowObjectives(eObjectivesState::SEASON);
    HomeClickTracker::Click(&ClickData::KravixPass);
}
