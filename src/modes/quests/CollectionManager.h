// Long aims: triumphs of a few collections, each of them a chain of tasks. The player works on one collection at a
// time, and of that one the next task counts. What a task, a collection and a triumph give is his at once. The game
// manager owns it.
#pragma once

#include "engine/base/Event.h"
#include "engine/base/NamedEnum.h"
#include "engine/data/Json.h"
#include "items/Reward.h"
#include "modes/quests/TaskBase.h"

class PackedText;

struct CollectionDefination
{
    std::string m_strCollnID; // key of its name
    int m_UnlockLevel = 0;    // of the player
    std::vector<TaskDefinition> m_CollnTaskDefn;
    Reward m_CompletionRwds;

    void Describe(Fields& f);
};

struct TriumphDefination
{
    std::string m_strTriumphID; // key of its name
    std::vector<CollectionDefination> m_CollnDefn;
    Reward m_CompletionRwds;

    void Describe(Fields& f);
};

NAMED_ENUM(eCollnState, NONE, INACTIVE, ACTIVE, REWARDED = 4)

class TaskCollection
{
public:
    explicit TaskCollection(CollectionDefination definition);

    CollectionDefination m_CollnDefn;
    std::vector<TaskBase> m_CollnTasks; // those before the active one are done
    eCollnState State = eCollnState::NONE;
    bool IsNew = true; // he hasn't looked at it

    /// Null once all are done.
    TaskBase* ActiveTask();
    const TaskBase* ActiveTask() const { return const_cast<TaskCollection*>(this)->ActiveTask(); }
    int TaskCompletedCount() const { return m_active; }
    bool IsUnlocked() const;
    bool IsDone() const { return State == eCollnState::REWARDED; }
    void GoOn() { ++m_active; }

    void Pack(PackedText& f);

private:
    int m_active = 0;
};

class Triumph
{
public:
    explicit Triumph(TriumphDefination definition);

    TriumphDefination TriumphDefn;
    std::vector<TaskCollection> Collections;
    bool IsRewarded = false;

    int CollectionCompletedCount() const;
};

class CollectionManager
{
public:
    /// Of the game that runs; without a game around, one without any.
    static CollectionManager& Current();
    CollectionManager() = default;
    CollectionManager(const CollectionManager&) = delete;
    CollectionManager& operator=(const CollectionManager&) = delete;

    /// He has been given something, or works on something else.
    [[clang::no_destroy]] static inline constinit Event<> OnChanged;

    /// Once the save is there.
    void Begin();

    std::vector<Triumph> Triumphs;
    /// Null while he works on none.
    TaskCollection* ActiveCollection();
    /// False where he may not.
    bool ActivateCollection(TaskCollection& collection);
    int GetNewCount() const;
    void SetVisited(TaskCollection& collection);

    Json Pack() const;
    bool Load(const Json& saved);

private:
    void Make();
    void Count(const Happening& happening);
    void Complete(TaskCollection& collection);
    static void Give(const std::vector<RewardItem>& rewards, const std::string& title);
    void OnLevels(int from, int to);

    Connection m_listening, m_levels;
};
