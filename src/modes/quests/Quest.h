// A set of tasks that the player may do in any order, with the player's points and claimed rewards. After
// RegisterQuestCallbacks, everything that the player does counts. Daily tasks and quests of events own one each.
#pragma once

#include "engine/base/Event.h"
#include "modes/events/EventKinds.h"
#include "modes/quests/QuestDefinition.h"
#include "modes/quests/TaskBase.h"

class Quest
{
public:
    /// Makes the quest. The RewardLedger notes the rewards of its tasks under keys that begin with `keys`. The tasks of
    /// a season open one after another, the first at `startTime`.
    Quest(QuestDefinition definition, eQuestType type, const std::string& keys, int64_t startTime = 0);
    Quest(const Quest&) = delete;
    Quest& operator=(const Quest&) = delete;

    /// Raised when a task has progressed. Passes how often this progress has completed the task; a repeated task can be
    /// completed several times at once.
    [[clang::no_destroy]] static inline constinit Event<Quest&, TaskBase&, int> OnTaskProgressed;
    /// Raised when the player has pressed a notification about a quest of this type.
    [[clang::no_destroy]] static inline constinit Event<eQuestType> OnShowEvent;

    const QuestDefinition m_QuestDefn;
    const eQuestType m_eQuestType;
    std::vector<TaskBase> m_QuestTasks;
    double m_QuestScore = 0.0;
    bool m_QuestVisited = false;        // the player has looked at the quest
    bool m_IsSeasonPassApplied = false; // the player had the season pass at some time during the quest
    // whether the player meets the quest's conditions, such as having a VIP pass; empty: there are none
    std::function<bool()> isForPlayer;

    void RegisterQuestCallbacks();
    void DeRegisterTaskCallbacks() { m_listening = {}; }
    void Count(const Happening& happening);

    /// Whether this task counts what the player does now.
    bool CanProcessTask(const TaskBase& task) const;
    /// Whether each task is done only once. Other quests repeat their tasks for points.
    bool IsSingleTask() const;
    int GetClaimCount(bool passOwned) const;
    bool IsAllTaskClaimed() const;

    std::string Pack() const;
    bool LoadData(const std::string& text);

private:
    void CountCompletion();
    /// Sets the targets of tasks that ask for other tasks of this quest to be completed.
    void SetCompleterTargets();
    /// Returns up to which number tasks that are still locked may progress. If the quest's tasks open one after
    /// another, this is the target of the last open task; otherwise it is 0.
    double ProgressLimit() const;

    Connection m_listening;
};
