#include "screens/quests/PanelPopupDailyQuest.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "engine/ui/layout/Template.h"
#include "game/GameManager.h"
#include "items/tables/ItemTables.h"
#include "modes/quests/QuestCallbackManager.h"
#include "player/PlayerData.h"
#include "player/calendars/TimedEventsManager.h"
#include "player/inventory/PlayerInventory.h"
#include "screens/frame/CurrencyLimits.h"
#include "screens/frame/PanelMenuPlayer.h"
#include "screens/frame/PanelPopupItemReward.h"
#include "screens/quests/PanelMenuTaskObject.h"
#include "ui/framework/PanelMenuSubNavigationObject.h"
#include "ui/framework/popups/Popups.h"
#include "ui/shared/CountdownLabel.h"
#include "ui/shared/PanelMenuItemObject.h"

#include <algorithm>
#include <numeric>

using eQuestType::BEGINNER_QUEST, eQuestType::DAILY_QUEST;

LISTED_COMPONENT(PanelPopupDailyQuest);

static DailyQuestManager& Sets() { return DailyQuestManager::Current(); }

void PanelPopupDailyQuest::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, tabBeginner, tabDaily, scrollTasks, gridTasks, objLootCase, labelKeys, barKeys, objTimer, countdown,
            buttonClaimAll, &PanelPopupDailyQuest::OnTab, &PanelPopupDailyQuest::OnButton_ClaimAll);
    SKIPPED(f, m_type, m_rows, m_renewed);
}

void PanelPopupDailyQuest::ShowPopup(eQuestType tab)
{
    tabBeginner->EnableNav(Texts::Get("k_BEGINNER_QUEST"));
    tabDaily->EnableNav(Texts::Get("k_DAILY_QUEST"));
    tabBeginner->Object().SetActive(Sets().IsOffered(BEGINNER_QUEST));
    auto canClaim = [](eQuestType type) {
        const Quest* quest = Sets().GetQuest(type);
        return quest && quest->GetClaimCount(false) > 0;
    };
    const eQuestType other = tab == DAILY_QUEST ? BEGINNER_QUEST : DAILY_QUEST;
    m_type = canClaim(other) && !canClaim(tab) ? other : tab;
    m_renewed = DailyQuestManager::OnQuestRefreshEvent.Connect([this](eQuestType) { Refresh(); });
    QuestCallbackManager::VisitSection(eQuestVisitSectionType::DAILY_QUESTS);
}

void PanelPopupDailyQuest::OnOpened()
{
    Refresh();
    scrollTasks->ResetPosition();
}

void PanelPopupDailyQuest::OnTab(int tab)
{
    m_type = tab == 0 ? BEGINNER_QUEST : DAILY_QUEST;
    Refresh();
    scrollTasks->ResetPosition();
}

void PanelPopupDailyQuest::Refresh()
{
    ShowTabs();
    ShowTasks();
    ShowLootCase();
}

void PanelPopupDailyQuest::ShowTabs()
{
    for (auto [tab, type] : {std::pair{tabBeginner, BEGINNER_QUEST}, {tabDaily, DAILY_QUEST}}) {
        const Quest* quest = Sets().GetQuest(type);
        tab->HighlightNav(type == m_type);
        tab->SetBadge(quest ? quest->GetClaimCount(false) : 0);
    }
    const bool isOfDay = m_type == DAILY_QUEST;
    objTimer->SetActive(isOfDay);
    const auto left = static_cast<int64_t>(TimedEventsManager().GetTimeTillNextDayInSeconds_UTC());
    if (isOfDay) countdown->Show(GameManager::TimeInSeconds() + left);
}

/// Returns the order of the tasks: first those that can be claimed, last the finished ones.
static std::vector<size_t> InOrder(const std::vector<TaskBase>& tasks)
{
    std::vector<size_t> order(tasks.size());
    std::iota(order.begin(), order.end(), size_t(0));
    std::ranges::stable_sort(order, {}, [&](size_t task) {
        return tasks[task].CanClaim() ? 0 : tasks[task].IsTaskCompleted() ? 2 : 1;
    });
    return order;
}

void PanelPopupDailyQuest::ShowTasks()
{
    const Quest* quest = Sets().GetQuest(m_type);
    const size_t count = quest ? quest->m_QuestTasks.size() : 0;
    if (m_rows.size() < count) {
        auto more = Templates::MakeMany<PanelMenuTaskObject>("03_UI_Assets/Prefabs/Menu/PanelMenuTaskObject",
                                                             gridTasks->Object(), count - m_rows.size(), "Task");
        m_rows.insert(m_rows.end(), more.begin(), more.end());
    }
    for (size_t i = 0; i < m_rows.size(); ++i) m_rows[i]->Object().SetActive(i < count);
    if (!quest) return;
    const std::vector<size_t> order = InOrder(quest->m_QuestTasks);
    const bool hasSeveral = quest->GetClaimCount(false) > 1;
    buttonClaimAll->Object().SetActive(hasSeveral);
    for (size_t i = 0; i < std::min(count, m_rows.size()); ++i) {
        const TaskBase& task = quest->m_QuestTasks[order[i]];
        TaskView view = TaskView::Of(task, DailyQuestManager::GetRewards(m_type, task));
        if (task.CanClaim()) view.claim = [this, index = order[i]] { Claim({index}); };
        view.isNext = i == 0 && !hasSeveral;
        if (view.redirect)
            view.redirect = [this, go = view.redirect] {
                ClosePopup(true);
                go();
            };
        m_rows[i]->EnableTask(std::move(view));
    }
    gridTasks->Reposition();
}

void PanelPopupDailyQuest::ShowLootCase()
{
    const GachaType type = DailyQuestManager::GetLootCase(m_type);
    const Gacha* lootCase = ItemTables::Current().GetGacha(type);
    if (!lootCase) return;
    const int most = std::max(lootCase->m_MaxShardLimit, 1);
    const int keys = PlayerData::Current().m_inventory->m_ItemsInventory.m_LootCases.GetGachaShards(type) % most;
    objLootCase->InitItem(false);
    objLootCase->EnableItem(ItemInfo(RewardItem(eItemCategory::GACHA, static_cast<int>(type), -1, 1)), false);
    labelKeys->SetText(Texts::Format("k_QUEST_KEYS", keys, most));
    barKeys->SetValue(static_cast<float>(keys) / static_cast<float>(most));
}

void PanelPopupDailyQuest::OnButton_ClaimAll()
{
    const Quest* quest = Sets().GetQuest(m_type);
    if (!quest) return;
    std::vector<size_t> tasks(quest->m_QuestTasks.size());
    std::iota(tasks.begin(), tasks.end(), size_t(0));
    std::erase_if(tasks, [&](size_t task) { return !quest->m_QuestTasks[task].CanClaim(); });
    Claim(tasks);
}

void PanelPopupDailyQuest::Claim(const std::vector<size_t>& tasks)
{
    const Quest* quest = Sets().GetQuest(m_type);
    std::vector<RewardItem> rewards;
    for (const size_t task : tasks) {
        if (!quest || task >= quest->m_QuestTasks.size()) return;
        std::ranges::copy(DailyQuestManager::GetRewards(m_type, quest->m_QuestTasks[task]),
                          std::back_inserter(rewards));
    }
    CurrencyLimits::WarnOfLimits(rewards, Bind(this, [this, tasks] { ClaimTasks(tasks); }));
}

void PanelPopupDailyQuest::ClaimTasks(const std::vector<size_t>& tasks)
{
    std::vector<ItemInfo> items;
    size_t lootCases = 0;
    PanelMenuPlayer::OnToggleTallyEvent(false);
    for (const size_t task : tasks) {
        const auto claimed = Sets().Claim(m_type, task);
        if (!claimed) continue;
        for (const RewardItem& each : claimed->News()) items.emplace_back(each);
        lootCases += claimed->filledLootCases.size();
    }
    if (items.empty()) return PanelMenuPlayer::OnToggleTallyEvent(true);
    const char* title = lootCases > 1      ? "k_QUEST_LOOTCASE_TITLE_PLUR"
                        : lootCases == 1   ? "k_QUEST_LOOTCASE_TITLE"
                        : tasks.size() > 1 ? "k_REWARDS"
                                           : "k_TASK_DONE";
    Popups::Open<PanelPopupItemReward>(Texts::Get(title), "", items);
    Refresh();
}
