/*
 * Offers one page for the current season, or none if there is no valid season or no reward left.
 * Whether the player has the season pass goes into each query, so that the count and the chosen
 * day follow the same rule.
 */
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
    const bool hasPass = PlayerData::HasSeasonPass();
    const int count = season->quest->GetClaimCount(hasPass);
    const bool isReady = count > 0;
    // Rewards that are ready come first, even if an earlier day is still open: with day 2
    // unfinished and day 3 ready, it picks day 3, and after that is collected, day 2.
    const auto next = std::ranges::find_if(
        days, [=](const TaskBase& day) { return isReady ? day.CanClaim(hasPass) : !day.RewardsLeft(hasPass).empty(); });
    if (next == days.end()) return {};
    // With an end of 0 the tile shows the count; otherwise it counts down to the end of the
    // season's league.
    return {{.title = Texts::Get("k_HOME_WIDGET_SEASON"),
             .item = ItemInfo(next->RewardsLeft(hasPass).front()),
             .info = Texts::Format("k_HOME_WIDGET_READY", count),
             .end = isReady ? 0 : season->event->league->EndTime(),
             .isReady = isReady}};
}

void PanelMenuHomeObjectives::OnButton_Select()
{
    PanelMenuObjectives::ShowObjectives(eObjectivesState::SEASON);
    HomeClickTracker::CountClick(&ClickData::KravixPass);
}
