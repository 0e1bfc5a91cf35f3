// Long-term goals. A triumph has a few collections, and each collection is a chain of tasks. The player works on one
// collection at a time (the first one until they choose another), and only its next task counts. The rewards of tasks,
// collections and triumphs are paid at once. The game manager owns this manager.
#pragma once

#include "core/data/PackedRecord.h"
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

class TaskCollection : public PackedRecord
{
public:
    TaskCollection(const Triumph& triumph, int index, CollectionDefination definition);

    const Triumph& m_Triumph;
    const int Index; // index of the collection within its triumph
    const CollectionDefination m_CollnDefn;
    std::vector<TaskBase> m_CollnTasks; // all tasks; those before the active one are done
    eCollnState State = eCollnState::NONE;
    bool IsNew = true; // the player hasn't looked at the collection

    /// The task on which the player works; null once all are done.
    TaskBase* ActiveTask();
    const TaskBase* ActiveTask() const { return const_cast<TaskCollection*>(this)->ActiveTask(); }
    int TaskCompletedCount() const { return std::min(m_active, static_cast<int>(m_CollnTasks.size())); }
    bool IsAllTaskCompleted() const { return !ActiveTask(); }
    bool IsUnlocked() const;
    bool IsDone() const { return State >= eCollnState::COMPLETED; }
    /// Counts towards the active task; see TaskBase::Count.
    std::optional<int> Count(const Happening& happening);
    void ActivateNextTask() { ++m_active; }
    /// Returns the wrestlers whom the tasks ask for, each once.
    std::vector<TaskCharacter> GetTaskCharacters() const;

    std::string Key() const;
    const std::string& Name() const { return m_CollnDefn.m_strCollnID; }
    /// Returns the key under which the RewardLedger notes the collection's reward. The keys of its tasks' rewards begin
    /// with it.
    std::string PrizeKey() const { return "collections/" + Name(); }
    void Pack(PackedText& f);

private:
    std::string m_unreadTask; // saved progress of a task that has disappeared from the table
    int m_active = 0;
};

class Triumph : public PackedRecord
{
public:
    explicit Triumph(TriumphDefination definition);

    const TriumphDefination TriumphDefn;
    std::vector<std::unique_ptr<TaskCollection>> Collections;
    eTriumphState State = eTriumphState::NONE;
    bool IsNew = true; // the player hasn't looked at the triumph

    int CollectionCompletedCount() const;
    bool IsAllCollectionCompleted() const;

    std::string Key() const;
    const std::string& Name() const { return TriumphDefn.m_strTriumphID; }
    void Pack(PackedText& f);
};

class CollectionManager
{
public:
    /// Returns the running game's manager; without a game, one that has no collections.
    static CollectionManager& Current();
    CollectionManager() = default;
    CollectionManager(const CollectionManager&) = delete;
    CollectionManager& operator=(const CollectionManager&) = delete;

    /// Raised when a collection has progressed, and when the player has chosen one or looked at a new one.
    [[clang::no_destroy]] static inline constinit Event<> OnChanged;
    /// Raised when rewards wait to be shown to the player.
    [[clang::no_destroy]] static inline constinit Event<> OnRewardsEarned;
    /// Raised when the player has pressed a notification about a collection.
    [[clang::no_destroy]] static inline constinit Event<TaskCollection&> OnShowEvent;

    /// Makes the triumphs and starts counting. Called once the save is loaded.
    void Begin();

    std::vector<std::unique_ptr<Triumph>> Triumphs;
    /// Returns the collections of all triumphs, in order.
    std::vector<TaskCollection*> Collections() const;
    /// The collection on which the player works; null if there is none.
    TaskCollection* ActiveCollection() const;
    /// Makes this the collection on which the player works. Returns false if it is completed or locked.
    bool ActivateCollection(TaskCollection& collection);
    /// Returns how many open collections and triumphs the player hasn't looked at.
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
    static void PayAndShow(const std::string& key, const std::vector<RewardItem>& rewards, const std::string& title,
                           const std::string& info = {});

    NamedRecords m_unread; // saved records of collections and triumphs that the table lacks
    Connection m_listening;
};
