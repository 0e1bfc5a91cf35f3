// Quests, the season's days, daily tasks and achievements.
#include "backend/QV_League.h"
#include "engine/data/Text.h"
#include "game/GameManager.h"
#include "game/reports/fields/ItemFields.h"
#include "game/reports/fields/PlayerFields.h"
#include "items/ItemNames.h"
#include "modes/events/EventData.h"
#include "modes/quests/QuestSystemManager.h"
#include "player/PlayerData.h"
#include "player/inventory/PlayerInventory.h"
#include "services/analytics/ReportCatalogue.h"

#include <algorithm>
#include <fmt/format.h>

using namespace Reports;
using EventQuest = QuestSystemManager::EventQuest;
using enum eItemCategory;

// Reports progress and rewards of quests, of the season's days and of the daily tasks. A row fills
// the fixed fields first; then the shape functions copy that event, write further fields by index
// and send it, once or once per reward. A quest's payment is split into lists of goods, keys with
// money, and coins, while a day's reports share the fields that PutDay writes. Since the functions
// use fixed indexes, a row's field count and numbers must be changed together with the function
// that its shape names.
static void SendSingleTask(const Report& report)
{
    QVAEvent event = report.event;
    const QVA::Items& rewards = report.Get<TaskBase>("task").m_TaskDefn.m_BasicRwds;
    // Only the first reward is described. Without rewards, fields 7 to 10 stay as the row left
    // them, and the event is still sent.
    if (!rewards.empty()) {
        const RewardItem& reward = rewards.front();
        event.fields[7] = EnumText(reward.m_ItemCategory);
        event.fields[8] = QVA::SubtypeName<1>(reward) + "|" + QVA::SubtypeName<2>(reward);
        event.fields[9] = std::to_string(reward.m_quantity);
        // Only currency is marked as a source of money; other rewards leave field 10 and the money
        // fields alone.
        if (reward.m_ItemCategory == CURRENCY) {
            event.fields[10] = "Source";
            QVA::PutMoney(event, reward);
        }
    }
    event.Send();
}

// --- Places and points

static const char* KindOf(bool isMilestone) { return isMilestone ? "Quest_Milestone" : "Quest_Rank"; }

static void SendGoods(const Report& report, bool isMilestone, const std::string& name)
{
    const auto& rewards = report.Get<QVA::Items>("rewards");
    // The event's name is the kind from KindOf plus the suffix here, such as
    // "Quest_Milestone_Reward_Others".
    const std::pair<std::string, QVA::Fields> lists[] = {
        {"_Reward_Others", QVA::GetParamList_RewardOthers(rewards)},
        {isMilestone ? "_Level_Up_Rewards" : " _Level_Up_Rewards", QVA::GetParamList_RewardLvlUp(rewards)},
        {"_Rank_Up_Rewards", QVA::GetParamList_RewardRankUp(rewards)}};
    for (const auto& [kind, fields] : lists) {
        // This check must come before the name is inserted, since the list would never be empty
        // afterwards.
        if (fields.empty()) continue;
        QVAEvent event{.name = KindOf(isMilestone) + kind, .fields = fields};
        // The name goes in front and the number at the end, so the list's own fields all move up
        // by one.
        event.fields.insert(event.fields.begin(), name);
        event.fields.push_back(report.Text("number"));
        event.Send();
    }
}

// Sends keys and currency together in one event. SendQuestRewards calls this for ranks only.
static void SendKeysAndMoney(const Report& report, const std::string& name)
{
    const auto& rewards = report.Get<QVA::Items>("rewards");
    const std::string keys = QVA::GetParamList_RewardShardKeys(rewards);
    const QVA::Items money = QVA::Select(rewards, {CURRENCY});
    // One of the two is enough for an event; the other's field then holds whatever its function
    // returns for no match.
    if (keys.empty() && money.empty()) return;
    QVAEvent event{.name = "Quest_Rank_Shared_Keys_Currency_Rewards", .fields = std::vector<std::string>(15)};
    event.fields[0] = name;
    event.fields[1] = keys;
    event.fields[2] = QVA::GetParamList_RewardCurrency(rewards);
    event.fields[9] = report.Text("@level");
    event.fields[10] = report.Text("number");
    // the reported balance includes this money, which still waits in the inbox
    if (!money.empty()) QVA::PutMoney(event, money.front(), money.front().m_quantity);
    event.Send();
}

/// Reports a quest's rewards: first the items, then each amount of gold and cash with an analytics event of its own. If
/// there is neither gold nor cash, the last event only says that the reward was paid.
static void SendQuestRewards(const Report& report)
{
    const bool isMilestone = report.Find("isMilestone")->IsTrue();
    // The row has already written 'Solo' and the league's id into field 0, so the same name is
    // reused for the separate lists.
    const std::string name = report.event.fields[0];
    SendGoods(report, isMilestone, name);
    if (!isMilestone) SendKeysAndMoney(report, name);
    bool isSent = false;
    for (const RewardItem& reward : report.Get<QVA::Items>("rewards")) {
        // Rewards that aren't coins are skipped here, because the calls above deal with them.
        if (!QVA::IsCoin(reward)) continue;
        // A fresh copy for each coin keeps one reward's money fields out of the next event. Gold
        // and cash together give two events.
        QVAEvent event = report.event;
        event.fields[10] = "Source";
        QVA::PutMoney(event, reward);
        event.Send();
        isSent = true;
    }
    // Sends the row's event unchanged, without "Source" or money fields, so that a payment without
    // coins is still reported once.
    if (!isSent) report.event.Send();
}

// --- The season's days

static size_t IndexOf(const EventQuest& quest, const TaskBase& task)
{
    // The index is the distance between two addresses, so the task must be the element inside this
    // quest's own m_QuestTasks. A copy of the task would give a meaningless index.
    return static_cast<size_t>(&task - quest.quest->m_QuestTasks.data());
}

/// How long it takes until the next day opens; "-1" if it is open already or there is none.
static std::string NextUnlock(const EventQuest& quest, size_t index)
{
    const std::vector<TaskBase>& days = quest.quest->m_QuestTasks;
    // The size is checked first, so the last day never reads past the end. With 7 days, index 6
    // gives "-1".
    if (index + 1 >= days.size() || days[index + 1].IsTaskUnlocked()) return "-1";
    // The difference is passed on as seconds; if the time has passed but the day isn't unlocked
    // yet, FormattedTime gives "00m 00s".
    return QVA::FormattedTime(days[index + 1].m_UnlockTimeStamp - GameManager::TimeInSeconds());
}

static const char* YesNo(bool isSo) { return isSo ? "YES" : "NO"; }

/// Adds the fields with which all reports on a quest's day begin.
static void PutDay(std::vector<std::string>& fields, const EventQuest& quest, const TaskBase& task)
{
    // The index counts from 0, so the first day is reported as 0. The highest field written below
    // is 19, so the event needs at least 20 fields.
    const size_t index = IndexOf(quest, task);
    fields[1] = std::to_string(index);
    // Progress and target are both set to the target, as for a completed day. SendDay replaces
    // field 3 when the day has only opened.
    fields[2] = fields[3] = Text::Exact(task.TaskMax());
    // Tells whether the day before was completed. The first day has none, and the test for 0 also
    // keeps index - 1 from wrapping.
    fields[5] = index == 0 ? "NA" : YesNo(quest.quest->m_QuestTasks[index - 1].IsTaskCompleted());
    fields[19] = NextUnlock(quest, index);
}

/// Reports that a day of a quest was completed, or that it has opened. A day can be completed as soon as it opens,
/// since the player's earlier actions may count for it.
static void SendDay(const Report& report)
{
    QVAEvent event = report.event;
    const auto& task = report.Get<TaskBase>("task");
    PutDay(event.fields, report.Get<EventQuest>("quest"), task);
    // This compares the event's name from the row, not the report's name, so renaming the event in
    // the table would turn this branch off. It must follow PutDay, which sets field 3 to the
    // target.
    if (event.name == "Season_Obj_Unlocked") {
        event.fields[3] = Text::Exact(task.TaskCount());
        event.fields[4] = YesNo(task.IsTaskCompleted());
    }
    const TaskDefinition& gives = task.m_TaskDefn;
    // The first basic reward starts at field 7 and the first bonus reward at 12. The numbers of
    // rewards go four fields after each start, into 11 and 16, and are written as 0 for empty
    // lists.
    if (!gives.m_BasicRwds.empty()) QVA::PutReward(event.fields, 7, gives.m_BasicRwds.front());
    if (!gives.m_BonusRwds.empty()) QVA::PutReward(event.fields, 12, gives.m_BonusRwds.front());
    event.fields[11] = std::to_string(gives.m_BasicRwds.size());
    event.fields[16] = std::to_string(gives.m_BonusRwds.size());
    event.Send();
}

/// Reports the rewards. If they contain money, only the money is reported.
static void SendClaim(const Report& report, const QVA::Items& rewards, size_t place)
{
    const QVA::Items money = QVA::Select(rewards, {CURRENCY});
    // Sends one event per reward of the chosen list. Both choices are const lvalues of the same
    // type, so the loop refers to the list without copying it.
    for (const RewardItem& reward : money.empty() ? rewards : money) {
        // Currency other than coins gets no event. Since any currency also rules out the goods, a
        // claim with only such currency sends nothing.
        if (reward.m_ItemCategory == CURRENCY && !QVA::IsCoin(reward)) continue;
        QVAEvent event = report.event;
        PutDay(event.fields, report.Get<EventQuest>("quest"), report.Get<TaskBase>("task"));
        QVA::PutReward(event.fields, place, reward);
        // The count belongs to the list being looped over, so two currencies and three items
        // report 2, not 5.
        event.fields[place + 4] = std::to_string(money.empty() ? rewards.size() : money.size());
        if (!money.empty()) {
            // Field 25 is the last one of these rows' 26 fields.
            event.fields[25] = "Source";
            QVA::PutMoney(event, reward);
        }
        event.Send();
    }
}
static void SendBasicClaim(const Report& report)
{
    // Basic rewards start at field 7 and bonus rewards at 12, the same places that SendDay uses.
    SendClaim(report, report.Get<TaskBase>("task").m_TaskDefn.m_BasicRwds, 7);
}
static void SendBonusClaim(const Report& report)
{
    SendClaim(report, report.Get<TaskBase>("task").m_TaskDefn.m_BonusRwds, 12);
}

// --- The day's tasks

static void SendDailyTask(const Report& report)
{
    QVAEvent event = report.event;
    const auto& task = report.Get<TaskBase>("task");
    // Semicolons separate fields, so they are taken out of the description before it becomes the
    // third part of field 0.
    event.fields[0] =
        fmt::format("{}|{}|{}", report.Text("type"), report.Text("number"), WithoutSemicolons(task.TaskDescription()));
    // The event isn't sent here; it is handed over with the task's basic rewards.
    QVA::OnRecieveReward(event, task.m_TaskDefn.m_BasicRwds);
}

void QuestReports()
{
    AddWriter<EventQuest>("league", [](const EventQuest& quest) { return quest.event->league->id; });
    AddWriter<EventQuest>("score", [](const EventQuest& quest) { return Text::Exact(quest.quest->m_QuestScore); });
    AddWriter<EventQuest>("days",
                          [](const EventQuest& quest) { return std::to_string(quest.quest->m_QuestTasks.size()); });
    // Counts the days that are unlocked, completed ones included, by calling the member function
    // on each task.
    AddWriter<EventQuest>("open", [](const EventQuest& quest) {
        return std::to_string(std::ranges::count_if(quest.quest->m_QuestTasks, &TaskBase::IsTaskUnlocked));
    });
    AddWriter<EventQuest>(
        "passApplied", [](const EventQuest& quest) { return std::string(YesNo(quest.quest->m_IsSeasonPassApplied)); });
    AddWriter<TaskBase>("type", [](const TaskBase& task) { return EnumText(task.m_TaskDefn.m_eTaskType); });
    AddWriter<TaskBase>("text", [](const TaskBase& task) { return WithoutSemicolons(task.TaskDescription()); });
    AddWriter<TaskBase>("points", [](const TaskBase& task) { return std::to_string(task.m_TaskDefn.m_RwdPoints); });
    AddWriter<TaskBase>("target", [](const TaskBase& task) { return Text::Exact(task.TaskMax()); });
    // Two fields in one text: "1 event:times" fills fields 1 and 2. The tasks below do the same,
    // with all tasks in field 3 and the finished ones in 4.
    AddWriter<EventData>("times", [](const EventData& event) {
        return fmt::format("{};{}", event.league->startTimeStamp, event.league->endTimeStamp);
    });
    AddWriter<EventData>("tasks", [](const EventData& event) {
        const QuestSystemManager::TaskCount count = QuestSystemManager::Current().CountTasks(event);
        return fmt::format("{};{}", count.all, count.done);
    });
    // The widths matter to the shapes: SendQuestRewards writes field 10 and needs 11 fields, and
    // SendClaim writes field 25 and needs 26. Both daily task rows share one function, as do the
    // two rows that use SendDay, which tells them apart by event name.
    AddRows({
        {"OnAchievementCompleted", "Achievement_Completed", 11, "0 @screen, 1 name, 6 @xpStatus, 7 'Gold', 8 gold"},
        {"OnSocialQuest", "Social", 1, "0 'Quests'"},
        {"OnQuestButton", "Quest", 2, "0 'Solo', 1 tab"},
        {"OnQuest_Sub_Task", "Quest_Sub_Task", 11,
         "0 'Solo'|quest:league, 1 task:type|task:text, 3 '100', 4 task:points|quest:score, 6 'Complete', 9 @xpStatus"},
        {"OnQuest_SingleObj_SubTask", "Quest_Single_Obj", 26,
         "0 quest:league, 1 task:type, 2 task:text, 3 task:target, 4 '100', 5 'Complete', 6 @level",
         Shape{"", SendSingleTask}},
        {"OnQuest_Complete", "Quest_Complete", 11,
         "0 'Solo'|event:leagueId, 1 event:times, 3 event:tasks, 9 @xpStatus"},
        {"OnQuestRewards", "Quest", 11, "0 'Solo'|event:leagueId, 1 number, 2 isMilestone?Milestone:Rank, 9 @xpStatus",
         Shape{"rewards", SendQuestRewards}},
        {"OnObjectiveCompleted", "Objective_Completed", 26, "6 @level, 18 task:type, 19 task:target",
         Shape{"type, number", SendDailyTask}},
        {"OnObjectiveRewardClaimed", "Objective_Reward_Claimed", 26, "6 @level, 18 task:type, 19 task:target",
         Shape{"type, number", SendDailyTask}},
        {"OnDailyQuestLootcase", "Daily_Quest_Lootcase_Earned", 26, "0 type|case, 6 @level, 18 keys"},
        {"OnSeasonQuestObjCompleted", "Season_Obj_Completed", 26,
         "0 quest:league, 6 @level, 17 quest:days, 18 @hasSeasonPass", Shape{"task", SendDay}},
        {"OnSeasonPassObjUnlocked", "Season_Obj_Unlocked", 26,
         "0 quest:league, 6 @level, 17 quest:days, 18 @hasSeasonPass", Shape{"task", SendDay}},
        {"OnSeasonObjectiveUnlockTotal", "Season_Obj_Unlocked_Total", 26,
         "0 quest:league, 6 @level, 17 quest:days, 18 @hasSeasonPass, 21 quest:open"},
        {"OnSeasonPassObjBasicRwdClaim", "Season_Obj_Reg_Reward_Claim", 26,
         "0 quest:league, 6 @level, 17 quest:days, 18 quest:passApplied, 20 isManual?MANUAL:AUTO",
         Shape{"task", SendBasicClaim}},
        {"OnSeasonPassObjBonusRwdClaim", "Season_Obj_Bonus_Reward_Claim", 26,
         "0 quest:league, 6 @level, 17 quest:days, 18 quest:passApplied, 20 isManual?MANUAL:AUTO",
         Shape{"task", SendBonusClaim}},
        {"SeasonPassIcon", "Season_Pass_Icon", 26, "0 section, 6 @level"},
        {"SeasonQuestIcon", "Season_Quest_Icon", 26, "0 section, 1 season, 2 quests, 6 @level, 18 pass"},
    });
}
