#include "modes/quests/Quest.h"

#include "core/data/PackedText.h"
#include "engine/data/Text.h"
#include "player/PlayerData.h"
#include "roster/Happening.h"
#include "services/logging/GameLog.h"

#include <algorithm>

using enum eQuestTaskTypes;

/// Removes all rewards except points, since tasks that can be repeated only bring points. Otherwise, the player would
/// be promised something that is never paid.
static QuestDefinition ForPoints(QuestDefinition definition)
{
    for (TaskDefinition& task : definition.m_QuestTaskDefn) {
        if (task.m_BasicRwds.empty()) continue;
        GameLog::Warn("A task for points has a prize that nobody gets, in the quest " + definition.m_strQuestID);
        task.m_BasicRwds.clear();
    }
    return definition;
}

static bool AreRepeated(eQuestType type) { return type == eQuestType::NONE || type == eQuestType::ALLIANCE_QUEST; }

Quest::Quest(QuestDefinition definition, eQuestType type, const std::string& keys, int64_t startTime)
    : m_QuestDefn(AreRepeated(type) ? ForPoints(std::move(definition)) : std::move(definition)), m_eQuestType(type)
{
    const bool isForGrown = type == eQuestType::DAILY_QUEST || type == eQuestType::BEGINNER_QUEST ||
                            type == eQuestType::CHALLENGES_SINGLE_OBJ_QUEST;
    for (const TaskDefinition& asked : m_QuestDefn.m_QuestTaskDefn) {
        TaskBase& task = m_QuestTasks.emplace_back(asked);
        task.isRepeated = AreRepeated(type);
        task.asksForLevel = isForGrown;
        task.key = Text::Format("{0}task/{1}", keys, m_QuestTasks.size());
    }
    if (type != eQuestType::SEASON_PASS_QUEST) return;
    for (TaskBase& task : m_QuestTasks) {
        task.m_UnlockTimeStamp = startTime;
        startTime += m_QuestDefn.m_TaskUnlockDuration;
    }
}

void Quest::RegisterQuestCallbacks()
{
    SetCompleterTargets();
    m_listening = Happening::OnDone.Connect([this](const Happening& happening) { Count(happening); });
}

// --- Counting

bool Quest::IsSingleTask() const { return !AreRepeated(m_eQuestType); }

bool Quest::CanProcessTask(const TaskBase& task) const
{
    if (isForPlayer && !isForPlayer()) return false;
    if (!IsSingleTask()) return true;
    if (task.IsTaskCompleted()) return false;
    if (m_eQuestType == eQuestType::SEASON_PASS_QUEST)
        return task.IsTaskUnlocked() || task.TaskCount() < ProgressLimit();
    return PlayerData::Level() >= task.LevelNeeded();
}

double Quest::ProgressLimit() const
{
    double most = 0.0;
    for (const TaskBase& task : m_QuestTasks)
        if (m_QuestDefn.m_IsProgressive && task.IsTaskUnlocked()) most = task.TaskMax();
    return most;
}

void Quest::Count(const Happening& happening)
{
    for (TaskBase& task : m_QuestTasks) {
        if (!CanProcessTask(task)) continue;
        const int before = task.m_iTaskCompletionCount;
        const std::optional<int> completions = task.Count(happening);
        if (!completions) continue;
        m_QuestScore += task.m_TaskDefn.m_RwdPoints * *completions;
        OnTaskProgressed(*this, task, *completions);
        const bool isOther = happening.type != WATCH_AD && happening.type != QUEST_COMPLETER;
        if (before == 0 && *completions > 0 && isOther) CountCompletion();
    }
}

void Quest::CountCompletion()
{
    SetCompleterTargets();
    Count({.type = QUEST_COMPLETER});
}

/// Some tasks ask for other tasks of this quest to be completed. Sets how many: one less than the player's level
/// allows, so that the player may leave one out. Adverts don't count.
void Quest::SetCompleterTargets()
{
    const auto others = std::ranges::count_if(m_QuestTasks, [](const TaskBase& task) {
        const eQuestTaskTypes type = task.m_TaskDefn.m_eTaskType;
        return type != WATCH_AD && type != QUEST_COMPLETER && task.LevelNeeded() <= PlayerData::Level();
    });
    for (TaskBase& task : m_QuestTasks)
        if (task.m_TaskDefn.m_eTaskType == QUEST_COMPLETER)
            task.SetTaskMax(std::max<double>(static_cast<double>(others) - 1.0, 1.0));
}

int Quest::GetClaimCount(bool passOwned) const
{
    return static_cast<int>(
        std::ranges::count_if(m_QuestTasks, [&](const TaskBase& task) { return task.CanClaim(passOwned); }));
}

bool Quest::IsAllTaskClaimed() const
{
    return std::ranges::all_of(m_QuestTasks,
                               [](const TaskBase& task) { return task.IsTaskCompleted() && !task.CanClaim(); });
}

// --- Saves

/// A task's progress. If the task has paid shards, the type of their loot case follows.
struct SavedTask
{
    TaskBase task;

    void Pack(PackedText& f)
    {
        task.Pack(f);
        if (f.IsReading() || task.paidLootCase >= 0) f(task.paidLootCase, -1);
    }
};

/// Example: "120#True;3,1,0,0|0,0,0,0;0" has the points, whether the player has looked at the quest, the values of its
/// two tasks as SavedTask packs them, and whether the player had the season pass.
std::string Quest::Pack() const
{
    std::vector<std::string> tasks;
    for (const TaskBase& task : m_QuestTasks) tasks.push_back(PackedText::Write(",", SavedTask{task}));
    return Text::Format("{0:0}#{1};{2};{3}", m_QuestScore, m_QuestVisited ? "True" : "False", Text::Join(tasks, "|"),
                        m_IsSeasonPassApplied ? 1 : 0);
}

bool Quest::LoadData(const std::string& text)
{
    std::vector<std::string> parts = Text::Split(text, "#");
    parts.resize(2);
    const std::optional<double> score = Text::ToDouble(parts[0]);
    std::vector<std::string> fields = Text::Split(parts[1], ";");
    if (!score || fields.size() < 3) return false;
    m_QuestScore = *score;
    m_QuestVisited = fields[0] == "True";
    m_IsSeasonPassApplied = fields[2] == "1";
    bool isSound = true;
    const std::vector<std::string> tasks = Text::Split(fields[1], "|");
    for (size_t i = 0; i < std::min(tasks.size(), m_QuestTasks.size()); ++i) {
        SavedTask saved{m_QuestTasks[i]};
        isSound &= PackedText::Read(tasks[i], ",", saved);
        m_QuestTasks[i] = std::move(saved.task);
    }
    return isSound;
}
