#include "screens/home/PanelMenuHomeDailyQuest.h"

#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "modes/quests/DailyQuestManager.h"
#include "screens/quests/PanelPopupDailyQuest.h"
#include "ui/framework/HomeClickTracker.h"
#include "ui/framework/popups/Popups.h"

LISTED_COMPONENT(PanelMenuHomeDailyQuest);

std::vector<PanelMenuHomeWidget::Entry> PanelMenuHomeDailyQuest::Entries()
{
    std::vector<Entry> entries;
    const DailyQuestManager& sets = DailyQuestManager::Current();
    for (eQuestType type : {eQuestType::BEGINNER_QUEST, eQuestType::DAILY_QUEST}) {
        if (!sets.IsOffered(type)) continue;
        const Quest& quest = *sets.GetQuest(type);
        const int done = static_cast<int>(std::ranges::count_if(quest.m_QuestTasks, &TaskBase::IsTaskCompleted));
        const RewardItem lootCase(eItemCategory::GACHA, static_cast<int>(DailyQuestManager::GetLootCase(type)), -1, 1);
        const int count = quest.GetClaimCount(false);
        const bool isReady = count > 0;
        entries.push_back({.title = Texts::Get(type == eQuestType::DAILY_QUEST ? "k_DAILY_QUEST" : "k_BEGINNER_QUEST"),
                           .item = ItemInfo(lootCase),
                           .info = isReady ? Texts::Get("k_HOME_WIDGET_READY")
                                           : Text::Format("{0}/{1}", done, static_cast<int>(quest.m_QuestTasks.size())),
                           .isReady = isReady,
                           .count = count});
    }
    return entries;
}

void PanelMenuHomeDailyQuest::OnButton_Select()
{
    HomeClickTracker::Click(&ClickData::DailyQuest);
    const bool isBeginner = Current() == 0 && DailyQuestManager::Current().IsOffered(eQuestType::BEGINNER_QUEST);
    Popups::Open<PanelPopupDailyQuest>(isBeginner ? eQuestType::BEGINNER_QUEST : eQuestType::DAILY_QUEST);
}
