#include "modes/quests/CollectionManager.h"

#include "core/data/PackedText.h"
#include "core/data/iCDNEngineJSON.h"
#include "engine/data/Texts.h"
#include "game/GameManager.h"
#include "modes/quests/QuestCallbackManager.h"
#include "modes/quests/TaskRules.h"
#include "player/PlayerData.h"
#include "player/rewards/RewardAnalyser.h"
#include "player/rewards/RewardLedger.h"
#include "player/save/PlayerSaveData.h"
#include "player/save/TutorialProgressionData.h"
#include "roster/Happening.h"
#include "services/analytics/Reports.h"
#include "services/logging/GameLog.h"

#include <algorithm>

// --- Triumphs and collections

void CollectionDefination::Describe(Fields& f)
{
    MEMBERS(f, m_strCollnID, m_UnlockLevel, m_CollnTaskDefn, m_eCollnType, m_CompletionRwds);
}
void TriumphDefination::Describe(Fields& f) { MEMBERS(f, m_strTriumphID, m_CollnDefn, m_eTriumph, m_CompletionRwds); }

TaskCollection::TaskCollection(const Triumph& triumph, int index, CollectionDefination definition)
    : m_Triumph(triumph), Index(index), m_CollnDefn(std::move(definition))
{
    constexpr size_t MAX_TASKS = 25;
    for (const TaskDefinition& task : m_CollnDefn.m_CollnTaskDefn) {
        if (m_CollnTasks.size() >= MAX_TASKS) continue;
        m_CollnTasks.emplace_back(task).key =
            Text::Format("{0}/task/{1}v{2}", PrizeKey(), m_CollnTasks.size(), task.m_Version);
    }
}

TaskBase* TaskCollection::ActiveTask()
{
    const auto place = static_cast<size_t>(m_active);
    return place < m_CollnTasks.size() ? &m_CollnTasks[place] : nullptr;
}

std::optional<int> TaskCollection::Count(const Happening& happening)
{
    TaskBase* task = ActiveTask();
    const std::optional<int> completions = task ? task->Count(happening) : std::nullopt;
    if (completions) m_unreadTask.clear(); // forgets the saved progress of a task that the table no longer has
    return completions;
}

bool TaskCollection::IsUnlocked() const
{
    return State != eCollnState::NONE || PlayerData::Level() >= m_CollnDefn.m_UnlockLevel;
}

std::vector<TaskCharacter> TaskCollection::GetTaskCharacters() const
{
    std::vector<TaskCharacter> characters;
    for (const TaskBase& task : m_CollnTasks) {
        const auto who = TaskRules::Of(task.m_TaskDefn.m_eTaskType).CharacterOf(task.m_TaskDefn);
        if (who && std::ranges::find(characters, *who) == characters.end()) characters.push_back(*who);
    }
    return characters;
}

Triumph::Triumph(TriumphDefination definition) : TriumphDefn(std::move(definition))
{
    constexpr int MAX_COLLECTIONS = 5;
    for (const CollectionDefination& collection : TriumphDefn.m_CollnDefn)
        if (const int index = static_cast<int>(Collections.size()); collection.IsValid() && index < MAX_COLLECTIONS)
            Collections.push_back(std::make_unique<TaskCollection>(*this, index, collection));
}

int Triumph::CollectionCompletedCount() const
{
    return static_cast<int>(std::ranges::count_if(Collections, [](const auto& it) { return it->IsDone(); }));
}
bool Triumph::IsAllCollectionCompleted() const
{
    return CollectionCompletedCount() == static_cast<int>(Collections.size());
}

CollectionManager& CollectionManager::Current()
{
    static CollectionManager& none = *new CollectionManager;
    auto* manager = GameManager::Manager<CollectionManager>();
    return manager ? *manager : none;
}

namespace {

struct TriumphCollectionWrapper
{
    std::vector<TriumphDefination> TriumphDefinations;
    void Describe(Fields& f) { MEMBERS(f, TriumphDefinations); }
};

}

/// Makes the triumphs (long-term goals) from their table. If several share a place in the save, only the first is used.
void CollectionManager::Make()
{
    if (!Triumphs.empty()) return;
    TriumphCollectionWrapper file;
    if (!iCDNEngineJSON().GetObject("TriumphCollection/TriumphCollection.txt", file))
        return GameLog::Error("There are no collections");
    for (TriumphDefination& definition : file.TriumphDefinations) {
        const auto hasItsPlace = [&](const auto& it) { return it->TriumphDefn.m_eTriumph == definition.m_eTriumph; };
        if (!definition.IsValid() || std::ranges::any_of(Triumphs, hasItsPlace)) continue;
        auto triumph = std::make_unique<Triumph>(std::move(definition));
        if (!triumph->Collections.empty()) Triumphs.push_back(std::move(triumph));
    }
}

std::vector<TaskCollection*> CollectionManager::Collections() const
{
    std::vector<TaskCollection*> all;
    for (const auto& triumph : Triumphs)
        for (const auto& collection : triumph->Collections) all.push_back(collection.get());
    return all;
}

void CollectionManager::Begin()
{
    Make();
    m_listening = Happening::OnDone.Connect([this](const Happening& happening) { Count(happening); });
}

// --- The player's progress

TaskCollection* CollectionManager::ActiveCollection() const
{
    const std::vector<TaskCollection*> all = Collections();
    const auto active = std::ranges::find(all, eCollnState::ACTIVE, &TaskCollection::State);
    return active == all.end() ? nullptr : *active;
}

bool CollectionManager::ActivateCollection(TaskCollection& collection)
{
    if (collection.IsDone() || !collection.IsUnlocked()) return false;
    if (TaskCollection* before = ActiveCollection()) before->State = eCollnState::INACTIVE;
    collection.State = eCollnState::ACTIVE;
    PlayerSaveData::MarkDirty(eSave::COLLECTION_SYS_DATA);
    Reports::Record("OnCollection_Activate", {{"which", collection}});
    OnChanged();
    return true;
}

int CollectionManager::GetNewCollections() const
{
    const auto isNew = [](const TaskCollection* it) { return it->IsNew && it->IsUnlocked(); };
    return static_cast<int>(std::ranges::count_if(Collections(), isNew));
}
int CollectionManager::GetNewTriumphs() const
{
    return static_cast<int>(std::ranges::count_if(Triumphs, [](const auto& it) { return it->IsNew; }));
}

void CollectionManager::SetVisited(TaskCollection& collection)
{
    if (!std::exchange(collection.IsNew, false)) return;
    PlayerSaveData::MarkDirty(eSave::COLLECTION_SYS_DATA);
    OnChanged();
}
void CollectionManager::SetTriumphsVisited()
{
    if (GetNewTriumphs() == 0) return;
    for (const auto& triumph : Triumphs) triumph->IsNew = false;
    PlayerSaveData::MarkDirty(eSave::COLLECTION_SYS_DATA);
    OnChanged();
}

/// Activates the first collection that is open to the player, if they have chosen none, so that no progress is lost.
/// This waits until the player has finished the lessons before it.
void CollectionManager::BeginFirst()
{
    if (!TutorialProgressionData::IsComplete(eTutorial::UPGRADE_1)) return;
    for (TaskCollection* collection : Collections())
        if (ActivateCollection(*collection)) return;
}

/// Shows the collection with this key. It is looked up only now, since the game may have restarted with other tables in
/// the meantime.
static void Show(const std::string& key)
{
    for (TaskCollection* collection : CollectionManager::Current().Collections())
        if (collection->Key() == key) return CollectionManager::OnShowEvent(*collection);
}

void CollectionManager::Count(const Happening& happening)
{
    if (!ActiveCollection()) BeginFirst();
    TaskCollection* collection = ActiveCollection();
    if (!collection) return;
    // Usually false, since a collection is paid with its last task. But a new version of the tables may have dropped
    // the task on which the player was working, and all others are done.
    bool isPaid = collection->IsAllTaskCompleted();
    if (isPaid) {
        End(*collection);
        Pay(*collection);
    } else {
        TaskBase& task = *collection->ActiveTask();
        const std::optional<int> completions = collection->Count(happening);
        if (!completions) return;
        // earlier matches, such as those of the lessons, don't count
        const std::string what = Texts::Format("k_COLLECTION_TASK_SINCE", task.TaskDescription());
        QuestCallbackManager::ShowProgress(Texts::Get(collection->Name()), what, task, *completions,
                                           [key = collection->Key()] { Show(key); });
        isPaid = task.IsTaskCompleted();
        if (isPaid) Complete(*collection);
    }
    QuestCallbackManager::MarkProgress(eSave::COLLECTION_SYS_DATA, isPaid);
    OnChanged();
    if (isPaid) OnRewardsEarned();
}

void CollectionManager::PayAndShow(const std::string& key, const std::vector<RewardItem>& rewards,
                                   const std::string& title, const std::string& info)
{
    if (RewardLedger::Current().PayOnce(key, rewards, "REWARD_Collection"))
        RewardAnalyser::CacheRewards(eGameMode::COLLECTION, title, info, rewards);
}

/// Completes the collection's active task. After its last task, the collection is completed too, and perhaps the
/// triumph (long-term goal) to which it belongs.
void CollectionManager::Complete(TaskCollection& collection)
{
    const TaskBase& task = *collection.ActiveTask();
    collection.ActivateNextTask(); // goes on to the next task first, since the rewards may already count for it
    const bool isLast = collection.IsAllTaskCompleted();
    if (isLast) End(collection);
    PayAndShow(task.key, task.m_TaskDefn.m_BasicRwds, Texts::Get(collection.Name()),
               Texts::Format("k_COLLECTION_TASK_DONE", collection.TaskCompletedCount(), collection.m_CollnTasks.size(),
                             task.TaskDescription()));
    Reports::Record("OnTask_Completed",
                    {{"which", collection}, {"task", task}, {"number", collection.TaskCompletedCount() - 1}});
    if (isLast) Pay(collection);
}

void CollectionManager::End(TaskCollection& collection)
{
    const bool isPaid = !collection.m_CollnDefn.m_CompletionRwds.m_ItemList.empty();
    collection.State = isPaid ? eCollnState::REWARDED : eCollnState::COMPLETED;
    collection.IsNew = false;
}

void CollectionManager::Pay(const TaskCollection& collection)
{
    const std::vector<RewardItem>& rewards = collection.m_CollnDefn.m_CompletionRwds.m_ItemList;
    PayAndShow(collection.PrizeKey(), rewards, Texts::Format("k_COLLECTION_DONE", Texts::Get(collection.Name())));
    CompleteTriumphs();
    Reports::Record("OnCollection_Completed", {{"which", collection}, {"rewards", rewards}});
}

void CollectionManager::CompleteTriumphs()
{
    for (const auto& triumph : Triumphs) {
        if (triumph->State != eTriumphState::NONE || !triumph->IsAllCollectionCompleted()) continue;
        const std::vector<RewardItem>& rewards = triumph->TriumphDefn.m_CompletionRwds.m_ItemList;
        triumph->State = rewards.empty() ? eTriumphState::COMPLETED : eTriumphState::REWARDED;
        PayAndShow("triumphs/" + triumph->Name(), rewards,
                   Texts::Format("k_TRIUMPH_DONE", Texts::Get(triumph->Name())));
        Reports::Record("OnTriumph_Completed", {{"which", *triumph}, {"rewards", rewards}});
    }
}

// --- Saves

std::string Triumph::Key() const { return Text::Format("Trph_{0}", static_cast<int>(TriumphDefn.m_eTriumph)); }
std::string TaskCollection::Key() const { return Text::Format("{0}_Colln_{1}", m_Triumph.Key(), Index); }

namespace {

/// The progress of a task with the task's version. If the table has another version by now, the task begins anew.
struct VersionedTask
{
    TaskBase task;
    int version = 0;

    void Pack(PackedText& f)
    {
        task.Pack(f);
        f(version, 0);
    }
};

}

/// Example: "2#True#3#1,0,0,0,0" has the state, whether the collection is new, the active task's index, and its
/// progress. Only the player's own devices read it.
void TaskCollection::Pack(PackedText& f)
{
    f(State, eCollnState::NONE);
    f(IsNew, true);
    f(m_active, 0);
    m_active = std::max(m_active, 0);
    TaskBase* task = ActiveTask();
    auto pack = [&] {
        return task && m_unreadTask.empty() ? PackedText::Write(",", VersionedTask{*task, task->m_TaskDefn.m_Version})
                                            : m_unreadTask;
    };
    auto load = [&](const std::string& text) {
        m_unreadTask = text;
        if (!task || text.empty()) return true;
        VersionedTask saved{*task};
        const bool isSound = PackedText::Read(text, ",", saved);
        if (saved.version != task->m_TaskDefn.m_Version) return isSound;
        *task = std::move(saved.task);
        m_unreadTask.clear();
        return isSound;
    };
    f.Part(pack, load);
}

/// Example: "2#False" has the state, and whether the triumph is new.
void Triumph::Pack(PackedText& f)
{
    f(State, eTriumphState::NONE);
    f(IsNew, true);
}

/// Writes a record, unless it is still in its initial state.
template <class Each> static void PackInto(NamedRecords& records, const Each& each)
{
    if (static_cast<int>(each.State) > 0 || !each.IsNew)
        records.Put(each.Key(), each.Name(), PackedText::Write("#", each));
}
template <class Each> static bool LoadFrom(NamedRecords& records, Each& each)
{
    const std::string record = records.Take(each.Key(), each.Name());
    return record.empty() || PackedText::Read(record, "#", each);
}

Json CollectionManager::Pack() const
{
    NamedRecords records = m_unread;
    for (const auto& triumph : Triumphs) PackInto(records, *triumph);
    for (const TaskCollection* collection : Collections()) PackInto(records, *collection);
    return records.ToJson();
}

bool CollectionManager::Load(const Json& saved)
{
    Make();
    m_unread = NamedRecords(saved);
    bool isSound = saved.IsObject();
    for (const auto& triumph : Triumphs) isSound &= LoadFrom(m_unread, *triumph);
    for (TaskCollection* collection : Collections()) isSound &= LoadFrom(m_unread, *collection);
    return isSound;
}
