#include "screens/home/PanelMenuHomeDailyQuest.h"

#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "modes/quests/DailyQuestManager.h"
#include "screens/quests/PanelPopupDailyQuest.h"
#include "ui/framework/HomeClickTracker.h"
#include "ui/framework/popups/Popups.h"

#include <algorithm>
#include <optional>

LISTED_COMPONENT(PanelMenuHomeDailyQuest);

/// Returns the kind of tasks that has more rewards to collect: those of the day, or those for beginners. If both have
/// equally many, returns those for beginners. Only one kind is shown, so that the tile can't change just before the
/// player presses it.
static std::optional<eQuestType> KindToShow()
{
    const DailyQuestManager& sets = DailyQuestManager::Current();
    std::vector<eQuestType> offered;
    for (eQuestType type : {eQuestType::BEGINNER_QUEST, eQuestType::DAILY_QUEST})
        if (sets.IsOffered(type)) offered.push_back(type);
    if (offered.empty()) return std::nullopt;
    return *std::ranges::max_element(offered, {},
                                     [&sets](eQuestType type) { return sets.GetQuest(type)->GetClaimCount(false); });
}

std::vector<PanelMenuHomeWidget::Entry> PanelMenuHomeDailyQuest::Entries()
{
    const std::optional<eQuestType> type = KindToShow();
    if (!type) return {};
    const Quest& quest = *DailyQuestManager::Current().GetQuest(*type);
    const int done = static_cast<int>(std::ranges::count_if(quest.m_QuestTasks, &TaskBase::IsTaskCompleted));
    const RewardItem lootCase(eItemCategory::GACHA, static_cast<int>(DailyQuestManager::GetLootCase(*type)), -1, 1);
    // counts the rewards of daily tasks and of beginners' tasks, since a press leads to a screen with both
    const int count = DailyQuestManager::Current().GetClaimCount();
    const bool isReady = count > 0;
    return {{.title = Texts::Get(*type == eQuestType::DAILY_QUEST ? "k_DAILY_QUEST" : "k_BEGINNER_QUEST"),
             .item = ItemInfo(lootCase),
             .info = isReady
                         ? Texts::Format("k_HOME_WIDGET_READY", count)
                         : Texts::Format("k_PROGRESS_COMPLETED",
                                         Text::Format("{0}/{1}", done, static_cast<int>(quest.m_QuestTasks.size()))),
             .isReady = isReady}};
}

void PanelMenuHomeDailyQuest::OnButton_Select()
{
    HomeClickTracker::CountClick(&ClickData::DailyQuest);
    if (const std::optional<eQuestType> type = KindToShow()) Popups::Open<PanelPopupDailyQuest>(*type);
}
