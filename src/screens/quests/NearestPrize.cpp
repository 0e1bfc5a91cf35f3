/*
 * Gathers tasks from the beginner and daily quests, the season and the achievements into one
 * vector, drops those without a prize to win now, and picks the highest value. Each candidate
 * carries a callback that opens its own list, so callers needn't know where the task came from.
 */
#include "screens/quests/NearestPrize.h"

#include "modes/quests/DailyQuestManager.h"
#include "modes/quests/QuestSystemManager.h"
#include "modes/quests/TaskBase.h"
#include "player/PlayerData.h"
#include "screens/quests/PanelMenuObjectives.h"

#include <algorithm>

namespace {

using Prizes = std::vector<NearestPrize>;

void AddSet(Prizes& prizes, eQuestType type)
{
    const DailyQuestManager& sets = DailyQuestManager::Current();
    if (!sets.IsOffered(type)) return;
    for (const TaskBase& task : sets.GetQuest(type)->m_QuestTasks)
        prizes.push_back({TaskView::Of(task, DailyQuestManager::GetRewards(type, task)),
                          [type] { PanelMenuObjectives::ShowQuests(type); }});
}

void AddSeason(Prizes& prizes)
{
    const QuestSystemManager::EventQuest* season = QuestSystemManager::Current().GetValidSeasonQuest();
    if (!season) return;
    for (const TaskBase& day : season->quest->m_QuestTasks) {
        if (!day.IsTaskUnlocked()) continue;
        TaskView view = TaskView::Of(day, day.RewardsLeft(PlayerData::HasSeasonPass()));
        // When no rewards are left, the day counts as claimed and Find drops it; a day with some
        // left stays a candidate.
        view.isClaimed = view.rewards.empty();
        prizes.push_back({std::move(view), [] { PanelMenuObjectives::ShowObjectives(eObjectivesState::SEASON); }});
    }
}

void AddAchievements(Prizes& prizes)
{
    for (TaskView& each : PanelMenuObjectives::Achievements())
        prizes.push_back(
            {std::move(each), [] { PanelMenuObjectives::ShowObjectives(eObjectivesState::ACHIEVEMENTS); }});
}

}

std::optional<NearestPrize> NearestPrize::Find()
{
    Prizes prizes;
    AddSet(prizes, eQuestType::BEGINNER_QUEST);
    AddSet(prizes, eQuestType::DAILY_QUEST);
    AddSeason(prizes);
    AddAchievements(prizes);
    // This must come before the search, or a claimed task with a full value could win.
    std::erase_if(prizes, [](const NearestPrize& prize) {
        return prize.task.isClaimed || !prize.task.locked.empty() || prize.task.rewards.empty();
    });
    // On a tie the first entry wins, so the order of the calls above decides: 0.4, 0.9, 0.9 gives
    // the second.
    const auto nearest =
        std::ranges::max_element(prizes, {}, [](const NearestPrize& prize) { return prize.task.value; });
    return nearest == prizes.end() ? std::nullopt : std::optional(std::move(*nearest));
}
