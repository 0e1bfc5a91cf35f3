// Tasks that the player may do in any order, with his points and what he has taken for them. While it listens, all that
// he does counts. Sets of a day and quests of events own one each.
#pragma once

#include "engine/base/Event.h"
#include "modes/events/EventKinds.h"
#include "modes/quests/QuestDefinition.h"
#include "modes/quests/TaskBase.h"

class Quest
{
public:
    /// The keys of what its tasks give begin with that text. The tasks of a season open one after another, from its
    /// start on.
    Quest(QuestDefinition definition, eQuestType type, const std::string& keys, int64_t startTime = 0);
    Quest(const Quest&) = delete;
    Quest& operator=(const Quest&) = delete;

    /// One of its tasks is further, or was completed so many times at once.
    [[clang::no_destroy]] static inline constinit Event<Quest&, TaskBase&, int> OnTaskProgressed;
    /// The player has pressed news of one of that kind.
    [[clang::no_destroy]] static inline constinit Event<eQuestType> OnShowEvent;

    const QuestDefinition m_QuestDefn;
    const eQuestType m_eQuestType;
    std::vector<TaskBase> m_QuestTasks;
    double m_QuestScore = 0.0;
    bool m_QuestVisited = false;        // the player has looked at it
    bool m_IsSeasonPassApplied = false; // he had the pass at some time
    std::function<bool()> isForHim;     // whether he has what it asks for: a VIP pass, a side. Empty where all have it

    void RegisterQuestCallbacks();
    void DeRegisterTaskCallbacks() { m_listening = {}; }
    void Count(const Happening& happening);

    /// Whether the task counts now.
    bool CanProcessTask(const TaskBase& task) const;
    /// Each task is done once. Elsewhere they are repeated, for points.
    bool IsSingleTask() const;
    int GetClaimCount(bool passOwned) const;
    bool IsAllTaskClaimed() const;

    std::string Pack() const;
    bool LoadData(const std::string& text);

private:
    void CountCompletion();
    /// Tasks that ask for other tasks of this quest get their targets.
    void SetCompleterTargets();
    /// How much may be counted already of what opens later.
    double SumAllowed() const;

    Connection m_listening;
};
