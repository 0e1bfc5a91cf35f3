#include "modes/quests/DailyQuestManager.h"

#include "engine/data/Texts.h"
#include "game/GameManager.h"
#include "game/RemoteSwitches.h"
#include "items/Reward.h"
#include "items/tables/ItemTables.h"
#include "modes/quests/QuestCallbackManager.h"
#include "player/PlayerData.h"
#include "player/calendars/TimedEventsManager.h"
#include "player/inventory/PlayerInventory.h"
#include "player/rewards/RewardAnalyser.h"
#include "player/rewards/RewardLedger.h"
#include "player/save/PlayerSaveData.h"
#include "services/analytics/Reports.h"
#include "services/logging/GameLog.h"

using eQuestType::BEGINNER_QUEST, eQuestType::DAILY_QUEST;

struct DailyQuestManager::QuestSet
{
    eQuestType type;
    const char* title;
    const char* file;
    const char* source;
    eSave section;
    // the loot cases that are filled, one after another, with the keys from a set of tasks
    std::vector<GachaType> questGachaList;
    // where the player's data keeps the index of the loot case that is filled now
    int PlayerData::* place;
};

const DailyQuestManager::QuestSet& DailyQuestManager::SetOf(eQuestType type)
{
    using enum GachaType;
    static const QuestSet daily{DAILY_QUEST,
                                "k_DAILY_QUEST",
                                "02_PlayerData/DailyQuest.txt",
                                "DAILY_QUEST",
                                eSave::DAILY_QUEST_DATA,
                                {DAILY_QUEST_SHARDS1, DAILY_QUEST_SHARDS2, DAILY_QUEST_SHARDS3},
                                &PlayerData::m_currentDailyQuestGachaIndex};
    static const QuestSet beginner{BEGINNER_QUEST,
                                   "k_BEGINNER_QUEST",
                                   "02_PlayerData/BeginnerQuest.txt",
                                   "BEGINNER_QUEST",
                                   eSave::BEGINNER_QUEST_DATA,
                                   {RANDOM1068},
                                   &PlayerData::m_currentBeginnerQuestGachaIndex};
    return type == BEGINNER_QUEST ? beginner : daily;
}

DailyQuestManager& DailyQuestManager::Current()
{
    if (auto* manager = GameManager::Manager<DailyQuestManager>()) return *manager;
    static DailyQuestManager& none = *new DailyQuestManager;
    return none;
}

DailyQuestManager::DailyQuestManager()
{
    m_newDay = TimedEventsManager::OnLastLaunchDateChangeEvent_UTC.Connect([this] {
        if (_dailyQuestData) BeginNewDay();
    });
    m_progress = Quest::OnTaskProgressed.Connect([this](Quest& quest, TaskBase& task, int completions) {
        if (&quest != GetQuest(quest.m_eQuestType)) return;
        QuestCallbackManager::MarkProgress(SetOf(quest.m_eQuestType).section, completions > 0);
        QuestCallbackManager::ShowProgress(Texts::Get(SetOf(quest.m_eQuestType).title), task.TaskDescription(), task,
                                           completions, [type = quest.m_eQuestType] { Quest::OnShowEvent(type); });
        if (completions > 0)
            Reports::Record(
                "OnObjectiveCompleted",
                {{"type", quest.m_eQuestType}, {"number", &task - quest.m_QuestTasks.data() + 1}, {"task", task}});
    });
}

// --- Sets of tasks

Quest* DailyQuestManager::GetQuest(eQuestType type) const
{
    if (type == DAILY_QUEST) return _dailyQuestData.get();
    return type == BEGINNER_QUEST ? _beginnerQuestData.get() : nullptr;
}

/// Returns the beginning of the keys under which the RewardLedger notes the rewards of a set of tasks. Beginners' tasks
/// belong to no day.
static std::string KeysOf(eQuestType type, const std::string& day)
{
    return type == DAILY_QUEST ? "tasks of " + day + "/" : "first tasks/";
}

static std::string LastDay()
{
    const std::string& last = PlayerData::Current().m_lastLaunchDate;
    return last.empty() ? TimedEventsManager::Today() : last;
}

void DailyQuestManager::Make(eQuestType type, const std::string& day)
{
    Result<QuestDefinition> definition = QuestDefinition::Load(SetOf(type).file);
    if (!definition) return GameLog::Error(definition.Error());
    std::unique_ptr<Quest>& quest = type == BEGINNER_QUEST ? _beginnerQuestData : _dailyQuestData;
    quest = std::make_unique<Quest>(std::move(*definition), type, KeysOf(type, day));
    quest->RegisterQuestCallbacks();
}

/// Claims the day's finished tasks at midnight, in case the player hasn't claimed them.
void DailyQuestManager::ClaimFinishedTasks()
{
    Reward earned;
    for (size_t task = 0; task < _dailyQuestData->m_QuestTasks.size(); ++task)
        if (const std::optional<Claimed> claimed = Claim(DAILY_QUEST, task))
            earned.AddRewardToReward(Reward(claimed->News()));
    if (earned.Count() > 0)
        RewardAnalyser::CacheRewards(eGameMode::QUEST, Texts::Get("k_DAILY_QUEST_DAY_OVER"), "", earned.m_ItemList);
}

/// Replaces the daily tasks by those of the new day. If a wrong clock has led to the same day before, its tasks
/// continue as they were left, so that each task is only paid once.
void DailyQuestManager::BeginNewDay()
{
    ClaimFinishedTasks();
    constexpr size_t mostDays = 10;
    const std::string before = PlayerData::Current().m_lastLaunchDate, today = TimedEventsManager::Today();
    if (!before.empty()) m_otherDays.emplace_back(before, _dailyQuestData->Pack());
    if (m_otherDays.size() > mostDays) {
        RewardLedger::Current().Forget(KeysOf(DAILY_QUEST, m_otherDays.front().first));
        m_otherDays.erase(m_otherDays.begin());
    }
    // Forgets which of today's rewards were paid, since today's tasks are made anew. If they were saved earlier,
    // loading them below records their paid rewards again.
    RewardLedger::Current().Forget(KeysOf(DAILY_QUEST, today));
    Make(DAILY_QUEST, today);
    const auto known = std::ranges::find(m_otherDays, today, &std::pair<std::string, std::string>::first);
    if (today != before && known != m_otherDays.end()) {
        _dailyQuestData->LoadData(known->second);
        m_otherDays.erase(known);
    }
    PlayerSaveData::MarkDirty(eSave::DAILY_QUEST_DATA);
    OnQuestRefreshEvent(DAILY_QUEST);
}

void DailyQuestManager::Begin()
{
    if (!RemoteSwitches::Get().IsDailyQuestDisabled && !_dailyQuestData) Make(DAILY_QUEST, LastDay());
}

void DailyQuestManager::GiveBeginnerQuest()
{
    if (!_beginnerQuestData) Make(BEGINNER_QUEST);
    PlayerSaveData::MarkDirty(eSave::BEGINNER_QUEST_DATA);
}

bool DailyQuestManager::IsOffered(eQuestType type) const
{
    const Quest* quest = GetQuest(type);
    return quest && !quest->IsAllTaskClaimed();
}

int DailyQuestManager::GetClaimCount() const
{
    int count = 0;
    for (eQuestType type : {DAILY_QUEST, BEGINNER_QUEST})
        if (const Quest* quest = GetQuest(type)) count += quest->GetClaimCount(false);
    return count;
}

// --- Rewards

GachaType DailyQuestManager::GetLootCase(eQuestType type)
{
    const QuestSet& set = SetOf(type);
    const auto place = static_cast<size_t>(std::max(PlayerData::Current().*set.place, 0));
    return set.questGachaList[place % set.questGachaList.size()];
}

std::vector<RewardItem> DailyQuestManager::GetRewards(eQuestType type, const TaskBase& task)
{
    std::vector<RewardItem> rewards = task.m_TaskDefn.m_BasicRwds;
    for (RewardItem& reward : rewards)
        if (reward.m_ItemCategory == eItemCategory::GACHA_SHARDS)
            reward.m_subType1 = task.paidLootCase < 0 ? static_cast<int>(GetLootCase(type)) : task.paidLootCase;
    return rewards;
}

std::vector<RewardItem> DailyQuestManager::Claimed::News() const
{
    std::vector<RewardItem> news = rewards;
    for (const GachaType filled : filledLootCases)
        news.emplace_back(eItemCategory::GACHA, static_cast<int>(filled), -1, 1);
    return news;
}

/// Claims a task's reward. Each task is only paid once.
std::optional<DailyQuestManager::Claimed> DailyQuestManager::Claim(eQuestType type, size_t task)
{
    Quest* quest = GetQuest(type);
    if (!quest || task >= quest->m_QuestTasks.size() || !quest->m_QuestTasks[task].CanClaim()) return std::nullopt;
    TaskBase& claimed = quest->m_QuestTasks[task];
    Claimed result{GetRewards(type, claimed), {}};
    claimed.paidLootCase = static_cast<int>(GetLootCase(type));
    RewardLedger::Current().PayOnce(claimed.key, result.rewards, SetOf(type).source);
    for (const RewardItem& reward : result.rewards)
        if (reward.m_ItemCategory == eItemCategory::GACHA_SHARDS)
            for (const GachaType filled : FillLootCases(type, reward.m_quantity)) {
                result.filledLootCases.push_back(filled);
                Reports::Record("OnDailyQuestLootcase",
                                {{"type", type},
                                 {"case", filled},
                                 {"keys", ItemTables::Current().GetGacha(filled)->m_MaxShardLimit}});
            }
    Reports::Record("OnObjectiveRewardClaimed", {{"type", type}, {"number", task + 1}, {"task", claimed}});
    PlayerSaveData::MarkDirty(SetOf(type).section | eSave::MY_PLAYER);
    return result;
}

/// Fills loot cases with the keys that the player has just got, and returns those that are full. Keys left over from
/// one case go to the next.
std::vector<GachaType> DailyQuestManager::FillLootCases(eQuestType type, int keys)
{
    LootCases& cases = PlayerData::Current().m_inventory->m_ItemsInventory.m_LootCases;
    std::vector<GachaType> filled;
    while (keys > 0) {
        const GachaType lootCase = GetLootCase(type);
        const Gacha* gacha = ItemTables::Current().GetGacha(lootCase);
        if (!gacha || gacha->m_MaxShardLimit < 1) break;
        const int before = std::max(cases.GetGachaShards(lootCase) - keys, 0) % gacha->m_MaxShardLimit;
        keys -= gacha->m_MaxShardLimit - before;
        if (keys < 0) break;
        filled.push_back(lootCase);
        int& place = PlayerData::Current().*SetOf(type).place;
        place = (place + 1) % static_cast<int>(SetOf(type).questGachaList.size());
        if (const GachaType next = GetLootCase(type); keys > 0 && next != lootCase) {
            cases.RemoveGachaShards(lootCase, keys);
            cases.AddGachaShards(next, keys);
        }
    }
    return filled;
}

// --- Saves

static constexpr std::string_view dayKey = "Day_";
static std::string KeyOf(const Quest& quest) { return "QuestProgression_" + quest.m_QuestDefn.m_strQuestID; }

Json DailyQuestManager::Pack(eQuestType type) const
{
    const Quest* quest = GetQuest(type);
    if (!quest) return {};
    Json saved = Json::Object();
    saved.Set(KeyOf(*quest), quest->Pack());
    if (type == DAILY_QUEST)
        for (const auto& [day, tasks] : m_otherDays) saved.Set(std::string(dayKey) + day, tasks);
    return saved;
}

bool DailyQuestManager::Load(eQuestType type, const Json& saved)
{
    if (!saved.IsObject()) return false;
    if (type == DAILY_QUEST && RemoteSwitches::Get().IsDailyQuestDisabled) return true;
    Make(type, LastDay());
    if (type == DAILY_QUEST) {
        m_otherDays.clear();
        for (const auto& [key, tasks] : saved.AllMembers())
            if (key.starts_with(dayKey)) m_otherDays.emplace_back(key.substr(dayKey.size()), tasks.Text());
    }
    Quest* quest = GetQuest(type);
    return !quest || saved[KeyOf(*quest)].IsNull() || quest->LoadData(saved[KeyOf(*quest)].Text());
}
