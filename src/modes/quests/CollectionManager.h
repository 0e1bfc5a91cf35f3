// Long aims: triumphs of a few collections, each of them a chain of tasks. The player works on one collection at a
// time, the first one until he chooses, and of that one the next task counts. What a task, a collection and a triumph
// give is his at once. The game manager owns it.
#pragma once

#include "engine/base/Event.h"
#include "engine/data/Json.h"
#include "modes/quests/TriumphDefination.h"
#include "player/save/NamedRecords.h"

#include <algorithm>
#include <memory>
#include <optional>

class PackedText;
class Triumph;
struct Happening;
struct TaskCharacter;

NAMED_ENUM(eCollnState, NONE, INACTIVE, ACTIVE, COMPLETED, REWARDED, MAX)
NAMED_ENUM(eTriumphState, NONE, COMPLETED, REWARDED, MAX)

class TaskCollection
{
public:
    TaskCollection(const Triumph& triumph, int index, CollectionDefination definition);

    const Triumph& m_Triumph;
    const int Index; // within it
    const CollectionDefination m_CollnDefn;
    std::vector<TaskBase> m_CollnTasks; // those before the active one are done
    eCollnState State = eCollnState::NONE;
    bool IsNew = true; // he hasn't looked at it

    /// Null once all are done.
    TaskBase* ActiveTask();
    const TaskBase* ActiveTask() const { return const_cast<TaskCollection*>(this)->ActiveTask(); }
    int TaskCompletedCount() const { return std::min(m_active, static_cast<int>(m_CollnTasks.size())); }
    bool IsAllTaskCompleted() const { return !ActiveTask(); }
    bool IsUnlocked() const;
    bool IsDone() const { return State >= eCollnState::COMPLETED; }
    /// See TaskBase.
    std::optional<int> Count(const Happening& happening);
    void GoOn() { ++m_active; }
    /// Each wrestler once.
    std::vector<TaskCharacter> GetTaskCharacters() const;

    std::string Key() const;
    const std::string& Name() const { return m_CollnDefn.m_strCollnID; }
    /// The ledger's, for what all of it gives. Those of its tasks begin so.
    std::string PrizeKey() const { return "collections/" + Name(); }
    void Pack(PackedText& f);

private:
    std::string m_unreadTask; // how far he was with one that the table doesn't have there
    int m_active = 0;
};

class Triumph
{
public:
    explicit Triumph(TriumphDefination definition);

    const TriumphDefination TriumphDefn;
    std::vector<std::unique_ptr<TaskCollection>> Collections;
    eTriumphState State = eTriumphState::NONE;
    bool IsNew = true; // he hasn't looked at it

    int CollectionCompletedCount() const;
    bool IsAllCollectionCompleted() const;

    std::string Key() const;
    const std::string& Name() const { return TriumphDefn.m_strTriumphID; }
    void Pack(PackedText& f);
};

class CollectionManager
{
public:
    /// Of the game that runs; without a game around, one without any.
    static CollectionManager& Current();
    CollectionManager() = default;
    CollectionManager(const CollectionManager&) = delete;
    CollectionManager& operator=(const CollectionManager&) = delete;

    /// The player has been given something, or works on another collection.
    [[clang::no_destroy]] static inline constinit Event<> OnChanged;
    /// Something waits to be shown to him.
    [[clang::no_destroy]] static inline constinit Event<> OnRewardsEarned;
    /// The player has pressed news of one.
    [[clang::no_destroy]] static inline constinit Event<TaskCollection&> OnShowEvent;

    /// Once the save is there.
    void Begin();

    std::vector<std::unique_ptr<Triumph>> Triumphs;
    /// The collections of all triumphs, one after another.
    std::vector<TaskCollection*> Collections() const;
    /// Null while he works on none.
    TaskCollection* ActiveCollection() const;
    /// False where he may not.
    bool ActivateCollection(TaskCollection& collection);
    /// Collections that are open to him and triumphs, of which he has seen nothing.
    int GetNewCount() const { return GetNewCollections() + GetNewTriumphs(); }
    int GetNewCollections() const;
    int GetNewTriumphs() const;
    void SetVisited(TaskCollection& collection);
    void SetTriumphsVisited();

    Json Pack() const;
    bool Load(const Json& saved);

private:
    void Make();
    void BeginFirst();
    void Count(const Happening& happening);
    void Complete(TaskCollection& collection);
    static void End(TaskCollection& collection);
    void Pay(const TaskCollection& collection);
    void CompleteTriumphs();
    static void Give(const std::string& key, const std::vector<RewardItem>& rewards, const std::string& title,
                     const std::string& info = {});

    NamedRecords m_unread; // of those that the table lacks
    Connection m_listening;
};
