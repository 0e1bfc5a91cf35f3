#include "modes/quests/CollectionManager.h"

#include "core/data/PackedText.h"
#include "core/data/iCDNEngineJSON.h"
#include "engine/data/Texts.h"
#include "game/GameManager.h"
#include "modes/quests/Happening.h"
#include "modes/quests/QuestCallbackManager.h"
#include "player/PlayerData.h"
#include "player/rewards/RewardAnalyser.h"
#include "player/save/PlayerSaveData.h"
#include "services/logging/GameLog.h"
#include "ui/framework/PanelNotification.h"

#include <algorithm>

// --- What there is

void CollectionDefination::Describe(Fields& f)
{
    MEMBERS(f, m_strCollnID, m_UnlockLevel, m_CollnTaskDefn, m_CompletionRwds);
}
void TriumphDefination::Describe(Fields& f) { MEMBERS(f, m_strTriumphID, m_CollnDefn, m_CompletionRwds); }

TaskCollection::TaskCollection(CollectionDefination definition) : m_CollnDefn(std::move(definition))
{
    for (const TaskDefinition& task : m_CollnDefn.m_CollnTaskDefn) m_CollnTasks.emplace_back(task);
}

TaskBase* TaskCollection::ActiveTask()
{
    const auto place = static_cast<size_t>(m_active);
    return place < m_CollnTasks.size() ? &m_CollnTasks[place] : nullptr;
}

bool TaskCollection::IsUnlocked() const
{
    return State != eCollnState::NONE || PlayerData::Level() >= m_CollnDefn.m_UnlockLevel;
}

Triumph::Triumph(TriumphDefination definition) : TriumphDefn(std::move(definition))
{
    for (const CollectionDefination& collection : TriumphDefn.m_CollnDefn)
        if (!collection.m_CollnTaskDefn.empty()) Collections.emplace_back(collection);
}

int Triumph::CollectionCompletedCount() const
{
    return static_cast<int>(std::ranges::count_if(Collections, &TaskCollection::IsDone));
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

void CollectionManager::Make()
{
    if (!Triumphs.empty()) return;
    TriumphCollectionWrapper file;
    if (!iCDNEngineJSON().GetObject("TriumphCollection/TriumphCollection.txt", file))
        return GameLog::Error("There are no collections");
    for (TriumphDefination& definition : file.TriumphDefinations) Triumphs.emplace_back(std::move(definition));
}

void CollectionManager::Begin()
{
    Make();
    m_listening = QuestCallbackManager::OnHappening.Connect([this](const Happening& happening) { Count(happening); });
    m_levels = XpLevels::OnLevelsGained.Connect([this](int from, int to) { OnLevels(from, to); });
}

/// Some have opened by it.
void CollectionManager::OnLevels(int from, int to)
{
    for (const Triumph& triumph : Triumphs)
        for (const CollectionDefination& collection : triumph.TriumphDefn.m_CollnDefn)
            if (from < collection.m_UnlockLevel && collection.m_UnlockLevel <= to)
                PanelNotification::AddMessage(collection.m_strCollnID, Texts::Get("k_COLLECTION_UNLOCKED"),
                                              Texts::Get(collection.m_strCollnID));
    OnChanged();
}

// --- What the player does

TaskCollection* CollectionManager::ActiveCollection()
{
    for (Triumph& triumph : Triumphs)
        for (TaskCollection& collection : triumph.Collections)
            if (collection.State == eCollnState::ACTIVE) return &collection;
    return nullptr;
}

bool CollectionManager::ActivateCollection(TaskCollection& collection)
{
    if (collection.IsDone() || !collection.IsUnlocked()) return false;
    if (TaskCollection* before = ActiveCollection()) before->State = eCollnState::INACTIVE;
    collection.State = eCollnState::ACTIVE;
    PlayerSaveData::MarkDirty(eSave::COLLECTION_SYS_DATA);
    OnChanged();
    return true;
}

int CollectionManager::GetNewCount() const
{
    int count = 0;
    for (const Triumph& triumph : Triumphs)
        count += static_cast<int>(std::ranges::count_if(
            triumph.Collections, [](const TaskCollection& it) { return it.IsNew && it.IsUnlocked(); }));
    return count;
}

void CollectionManager::SetVisited(TaskCollection& collection)
{
    if (!std::exchange(collection.IsNew, false)) return;
    PlayerSaveData::MarkDirty(eSave::COLLECTION_SYS_DATA);
    OnChanged();
}

void CollectionManager::Count(const Happening& happening)
{
    TaskCollection* collection = ActiveCollection();
    TaskBase* task = collection ? collection->ActiveTask() : nullptr;
    if (!task || !task->Count(happening)) return;
    const bool isDone = task->IsTaskCompleted();
    if (isDone) Complete(*collection);
    QuestCallbackManager::KeepProgress(eSave::COLLECTION_SYS_DATA, isDone);
    OnChanged();
}

void CollectionManager::Give(const std::vector<RewardItem>& rewards, const std::string& title)
{
    RewardAnalyser::ProcessRewardList(rewards, 1.0f, "REWARD_Collection");
    RewardAnalyser::CacheRewards(eGameMode::COLLECTION, title, "", rewards);
}

/// The task that counts; with it, perhaps, all of the collection and of its triumph.
void CollectionManager::Complete(TaskCollection& collection)
{
    TaskBase& task = *collection.ActiveTask();
    task.m_IsTaskRwdBasicClaimed = true;
    collection.GoOn();
    const bool isLast = !collection.ActiveTask(); // by now: what it gives may count for the next one
    if (isLast) collection.State = eCollnState::REWARDED;
    const std::string name = Texts::Get(collection.m_CollnDefn.m_strCollnID);
    PanelNotification::AddMessage(task.TaskDescription(), name, task.TaskDescription(), 1.75f, 5);
    Give(task.m_TaskDefn.m_BasicRwds, name);
    if (!isLast) return;
    Give(collection.m_CollnDefn.m_CompletionRwds.m_ItemList, Texts::Format("k_COLLECTION_DONE", name));
    for (Triumph& triumph : Triumphs) {
        if (triumph.IsRewarded || !std::ranges::all_of(triumph.Collections, &TaskCollection::IsDone)) continue;
        triumph.IsRewarded = true;
        Give(triumph.TriumphDefn.m_CompletionRwds.m_ItemList,
             Texts::Format("k_TRIUMPH_DONE", Texts::Get(triumph.TriumphDefn.m_strTriumphID)));
    }
}

// --- Saves

/// "2#0#3#1,0,0,0": its state, whether it is new, which task counts, and how far that is.
void TaskCollection::Pack(PackedText& f)
{
    f(State, eCollnState::NONE);
    f(IsNew, true);
    f(m_active, 0);
    m_active = std::clamp(m_active, 0, static_cast<int>(m_CollnTasks.size()));
    auto pack = [this] { return ActiveTask() ? PackedText::Write(",", *ActiveTask()) : std::string(); };
    auto load = [this](const std::string& text) {
        return !ActiveTask() || text.empty() || PackedText::Read(text, ",", *ActiveTask());
    };
    f.Part(pack, load);
}

static std::string KeyOfTriumph(size_t triumph) { return Text::Format("Trph_{0}", triumph); }
static std::string KeyOfTriumph(size_t triumph, size_t collection)
{
    return Text::Format("Trph_{0}_Colln_{1}", triumph, collection);
}

Json CollectionManager::Pack() const
{
    Json saved = Json::Object();
    for (size_t i = 0; i < Triumphs.size(); ++i) {
        if (Triumphs[i].IsRewarded) saved.Set(KeyOfTriumph(i), "1");
        for (size_t k = 0; k < Triumphs[i].Collections.size(); ++k) {
            const TaskCollection& collection = Triumphs[i].Collections[k];
            if (collection.State != eCollnState::NONE || !collection.IsNew)
                saved.Set(KeyOfTriumph(i, k), PackedText::Write("#", collection));
        }
    }
    return saved;
}

bool CollectionManager::Load(const Json& saved)
{
    Make();
    bool isSound = saved.IsObject();
    for (size_t i = 0; i < Triumphs.size(); ++i) {
        Triumphs[i].IsRewarded = saved[KeyOfTriumph(i)].Text() == "1";
        for (size_t k = 0; k < Triumphs[i].Collections.size(); ++k)
            if (const std::string record = saved[KeyOfTriumph(i, k)].Text(); !record.empty())
                isSound &= PackedText::Read(record, "#", Triumphs[i].Collections[k]);
    }
    return isSound;
}
