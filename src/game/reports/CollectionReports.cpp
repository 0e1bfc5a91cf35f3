// Triumphs (the player's long-term goals), their collections, and the collections' tasks.
#include "engine/data/Text.h"
#include "game/reports/fields/ItemFields.h"
#include "modes/quests/CollectionManager.h"
#include "modes/quests/TaskRules.h"
#include "player/PlayerData.h"
#include "services/analytics/ReportCatalogue.h"

#include <algorithm>

using namespace Reports;
using enum eItemCategory;

// The lowering rewrites what PutReward has just stored, so it has to come second. The event needs
// fields up to at least `place` + 2: a prize at 7 has its texts in 8 and 9 lowered.
static void PutPrize(QVAEvent& event, size_t place, const RewardItem& reward)
{
    QVA::PutReward(event.fields, place, reward);
    for (const size_t subtype : {place + 1, place + 2}) event.fields[subtype] = Text::ToLower(event.fields[subtype]);
}

/// Sends the report, then up to five analytics events for its rewards, each with four items and one currency.
static void SendWithRewards(const Report& report)
{
    // The number 4 serves twice, as the count of goods in an event and as the distance between
    // their first fields. Goods therefore start at 7, 11, 15 and 19, and all stay below field 25,
    // where the currency's "Source" stands.
    constexpr size_t mostEvents = 5, mostThings = 4, firstPlace = 7;
    report.event.Send();
    const auto& rewards = report.Get<QVA::Items>("rewards");
    const QVA::Items money = QVA::Select(rewards, {CURRENCY});
    // A copy, since the report's own list is const and the currencies are taken out of this one.
    QVA::Items goods = rewards;
    std::erase_if(goods, [](const RewardItem& reward) { return reward.m_ItemCategory == CURRENCY; });
    // The row's name must contain "_Completed" for the new name to differ: "Triumph_Completed"
    // becomes "Triumph_Completion_Rewards". The fields start empty, so the counts in the report
    // don't recur in the events for rewards.
    QVAEvent begun{.name = Text::Replace(report.event.name, "_Completed", "_Completion_Rewards"),
                   .fields = std::vector<std::string>(report.event.fields.size())};
    // A triumph's row leaves field 2 empty, so it stays empty here too.
    for (const size_t field : {0, 2, 6}) begun.fields[field] = report.event.fields[field];
    // Rounds the goods up to whole groups of four and takes the larger need. Nine goods and two
    // currencies need max(2, 3) = 3 events; no rewards need none.
    const size_t all = std::max(money.size(), (goods.size() + mostThings - 1) / mostThings);
    // Whatever doesn't fit into five events is dropped: goods from the 21st on and currencies from
    // the sixth on.
    for (size_t i = 0; i < std::min(all, mostEvents); ++i) {
        // A fresh copy for each round keeps the last event's goods and money out of this one.
        QVAEvent event = begun;
        // With six goods, the second round (i = 1) takes goods 4 and 5 and puts them at fields 7
        // and 11.
        for (size_t thing = i * mostThings; thing < std::min(goods.size(), (i + 1) * mostThings); ++thing)
            PutPrize(event, firstPlace + mostThings * (thing % mostThings), goods[thing]);
        // Currencies are paired with events by index, so an event can have goods without money or
        // money without goods.
        if (i < money.size()) {
            event.fields[25] = "Source";
            QVA::PutMoney(event, money[i]);
        }
        event.Send();
    }
}

/// Returns the wrestler, or the number of stars, that the task asks for: `criterion` says which of the two is wanted.
/// "None" if the task asks for no particular one, or only for an opponent.
template <class E> static std::string Asked(const TaskDefinition& task, int TaskRules::* criterion)
{
    const bool isOfOpponent = task.m_eTaskType == eQuestTaskTypes::FIGHT_WIN_AGAINST_OPP;
    // The rules give a position counted from 1, with 0 for no such criterion: position 2 reads
    // m_EnumParams[1]. The test for `place > 0` below keeps the subtraction from wrapping round.
    const int place = isOfOpponent ? 0 : TaskRules::Of(task.m_eTaskType).*criterion;
    return place > 0 ? EnumText(static_cast<E>(task.m_EnumParams[static_cast<size_t>(place - 1)])) : "None";
}

// Sends two events from one copy: first the completed task with what it asked for, then its
// reward. The second keeps the row's fields 0, 2, 4 and 6.
static void SendTask(const Report& report)
{
    QVAEvent event = report.event;
    const TaskDefinition& task = report.Get<TaskBase>("task").m_TaskDefn;
    event.fields[10] = Asked<eCharacterNames>(task, &TaskRules::character);
    event.fields[11] = Asked<eRarity>(task, &TaskRules::rarity);
    event.Send();
    event.name = "Task_Completion_Rewards";
    // Field 7 held the task's type and is where a prize begins, so it must be emptied before the
    // reward is written.
    for (const size_t field : {7, 10, 11}) event.fields[field].clear();
    // Only the first reward is reported. If there is none, the second event still goes out,
    // without a prize.
    if (!task.m_BasicRwds.empty()) {
        const RewardItem& reward = task.m_BasicRwds.front();
        if (reward.m_ItemCategory == CURRENCY) {
            event.fields[25] = "Source";
            QVA::PutMoney(event, reward);
        } else {
            PutPrize(event, 7, reward);
        }
    }
    event.Send();
}

// Fields 1, 3, 5 and 7 describe the active collection and stay as the row left them if none is
// active. Fields 8 to 10 count over all collections in any case.
static void SendCollections(const Report& report)
{
    QVAEvent event = report.event;
    const CollectionManager& manager = CollectionManager::Current();
    const std::vector<TaskCollection*> all = manager.Collections();
    // Takes any type of number, because the counts passed below differ in type. It writes into
    // `event` directly, so it must be used before Send.
    const auto count = [&event](size_t field, auto number) { event.fields[field] = std::to_string(number); };
    if (const TaskCollection* active = manager.ActiveCollection()) {
        event.fields[1] = active->m_Triumph.TriumphDefn.m_strTriumphID;
        event.fields[3] = active->m_CollnDefn.m_strCollnID;
        count(5, active->TaskCompletedCount());
        count(7, active->m_CollnTasks.size());
    }
    count(8, std::ranges::count_if(all, &TaskCollection::IsUnlocked));
    count(9, std::ranges::count_if(all, &TaskCollection::IsAllTaskCompleted));
    count(10, all.size());
    event.Send();
}

// Shares the name "Collection_Home" with SendCollections. Field 0 tells the two apart, and the
// totals stand in fields 11 and 12, which the other doesn't use.
static void SendTriumphs(const Report& report)
{
    QVAEvent event = report.event;
    const auto& all = CollectionManager::Current().Triumphs;
    const auto isWhole = [](const auto& triumph) { return triumph->IsAllCollectionCompleted(); };
    event.fields[11] = std::to_string(std::ranges::count_if(all, isWhole));
    event.fields[12] = std::to_string(all.size());
    event.Send();
}

// The level matters only while the collection is locked; an unlocked one gives an empty text.
static std::string LevelToCome(const TaskCollection& collection)
{
    return collection.IsUnlocked() ? "" : std::to_string(collection.m_CollnDefn.m_UnlockLevel);
}

void CollectionReports()
{
    using Collection = TaskCollection;
    AddWriter<Collection>("triumph", [](const Collection& it) { return it.m_Triumph.TriumphDefn.m_strTriumphID; });
    AddWriter<Collection>("collection", [](const Collection& it) { return it.m_CollnDefn.m_strCollnID; });
    AddWriter<Collection>("lock",
                          [](const Collection& it) { return std::string(it.IsUnlocked() ? "Unlocked" : "Locked"); });
    AddWriter<Collection>("lockLevel", LevelToCome);
    AddWriter<Collection>("activity", [](const Collection& it) {
        return std::string(it.State == eCollnState::ACTIVE ? "Active" : "Inactive");
    });
    AddWriter<Collection>("tasksDone", [](const Collection& it) { return std::to_string(it.TaskCompletedCount()); });
    AddWriter<Collection>("tasks", [](const Collection& it) { return std::to_string(it.m_CollnTasks.size()); });
    AddWriter<Collection>("wrestlers",
                          [](const Collection& it) { return std::to_string(it.GetTaskCharacters().size()); });
    // Writers belong to a type. Rows whose `which` is a Triumph need this name, while those with a
    // TaskCollection use "triumph" for the same id.
    AddWriter<Triumph>("triumphId", [](const Triumph& it) { return it.TriumphDefn.m_strTriumphID; });
    AddWriter<Triumph>("collectionsDone",
                       [](const Triumph& it) { return std::to_string(it.CollectionCompletedCount()); });
    AddWriter<Triumph>("collections", [](const Triumph& it) { return std::to_string(it.Collections.size()); });
    // The rows with rewards need all 26 fields, since the senders write to field 25 without
    // resizing.
    AddRows({
        {"OnCollection_Home", "Collection_Home", 26, "0 'Collections', 6 @level", Shape{"", SendCollections}},
        {"OnTriumph_Home", "Collection_Home", 26, "0 'Triumphs', 6 @level", Shape{"", SendTriumphs}},
        {"OnCollection_Info", "Collection_Info", 26, "0 button, 6 @level"},
        {"OnCollection", "Collection", 26,
         "0 which:triumph, 2 which:collection, 4 which:lock, 5 which:lockLevel, 6 @level, 7 which:activity, "
         "8 which:tasksDone, 9 which:tasks, 10 which:wrestlers"},
        {"OnCollection_Activate", "Collection_Activate", 26,
         "0 which:triumph, 2 which:collection, 6 @level, 8 which:tasksDone, 9 which:tasks, 10 which:wrestlers"},
        {"OnTask_Completed", "Task_Completed", 26,
         "0 which:triumph, 2 which:collection, 4 number, 6 @level, 7 task:type", Shape{"task", SendTask}},
        {"OnCollection_Completed", "Collection_Completed", 26,
         "0 which:triumph, 2 which:collection, 6 @level, 8 which:tasksDone, 9 which:tasks, 10 which:wrestlers",
         Shape{"rewards", SendWithRewards}},
        {"OnTriumph_Completed", "Triumph_Completed", 26,
         "0 which:triumphId, 6 @level, 9 which:collectionsDone, 10 which:collections",
         Shape{"rewards", SendWithRewards}},
    });
}
