#include "modes/quests/QuestSystemManager.h"

#include "backend/async/QV_AsyncMultiplayer.h"
#include "engine/data/JsonRecords.h"
#include "engine/data/Texts.h"
#include "game/GameManager.h"
#include "items/tables/Passes.h"
#include "modes/events/AllianceEvents.h"
#include "modes/events/EventManager.h"
#include "modes/events/PlayerTeamSystem.h"
#include "modes/quests/QuestCallbackManager.h"
#include "modes/quests/TaskRules.h"
#include "player/PlayerData.h"
#include "player/inventory/PlayerInventory.h"
#include "player/passes/VipPassManager.h"
#include "player/rewards/RewardAnalyser.h"
#include "player/rewards/RewardLedger.h"
#include "player/save/PlayerSaveData.h"
#include "services/analytics/Reports.h"
#include "services/logging/GameLog.h"
#include "services/utilities/PlayerPrefsManager.h"

#include <algorithm>

using eQuestType::CHALLENGES_SINGLE_OBJ_QUEST, eQuestType::SEASON_PASS_QUEST, eQuestType::SINGLE_OBJ_QUEST;

QuestSystemManager& QuestSystemManager::Current()
{
    if (auto* manager = GameManager::Manager<QuestSystemManager>()) return *manager;
    static QuestSystemManager& none = *new QuestSystemManager;
    // `none` replaces the game's manager while there isn't any; it mustn't count what the player does once there is one
    none.m_listening.Clear();
    return none;
}

QuestSystemManager::QuestSystemManager()
{
    m_listening.Add(EventManager::OnEventsAdded, this, [this] { Update(); });
    m_listening.Add(EventManager::OnEventStatusChanged, this, [this](const auto&, QV_LeagueStatus) { Update(); });
    m_listening.Add(XpLevels::OnLevelsGained, this, [this](int, int) { Open(); }); // the new level may open quests
    m_listening.Add(PlayerInventory::OnSeasonPassChangedEvent, this, [this](bool, bool) { Open(); });
    m_listening.Add(VipPassManager::OnVipPassStateChangedEvent, this, [this](eSubscriptionVipPassType) { Open(); });
    m_listening.Add(PlayerTeamSystem::OnTeamSelectedEvent, this, [this] { UpdateForShows(); });
    m_listening.Add(PlayerTeamSystem::OnTeamDisolveEvent, this, [this] { UpdateForShows(); });
    m_listening.Add(Quest::OnTaskProgressed, this, [this](Quest& quest, TaskBase& task, int completions) {
        OnTaskProgressed(quest, task, completions);
    });
}

// --- Adding and ending quests

static bool IsRunning(const EventData& event) { return event.Status() == QV_LeagueStatus::Started; }
/// Whether the player may take part in the event. Some events need a VIP pass, or a chosen show while shows compete.
/// Seasons and weekly goals are only shown from a certain level on, but they already count what the player does before
/// reaching that level.
static bool IsForPlayer(const EventData& event)
{
    const bool isAim = event.objQuestMode == SINGLE_OBJ_QUEST && !event.m_isTeamSelect;
    return (event.IsPlayerLevelEligible() || event.objQuestMode == SEASON_PASS_QUEST || isAim) &&
           (!event.modeData.vip_pass || PlayerData::Current().m_vipPassManager->Perks().m_VipQuestAccess) &&
           (!event.m_isTeamSelect || PlayerTeamSystem::Current().GetMyActiveShowTypeList().empty());
}

bool QuestSystemManager::IsInAlliance() { return QV_AsyncMultiplayer::PlayersClan() != nullptr; }

void QuestSystemManager::Update()
{
    Open();
    for (auto& [league, quest] : m_quests)
        if (quest.quest && !IsRunning(*quest.event)) Finish(quest);
}

/// Reports each day of a season once, when the game first finds it open. The first day is open from the start and isn't
/// reported.
static void ReportOpenDays(const QuestSystemManager::EventQuest& season)
{
    constexpr const char* key = "SeasonDaysTold";
    if (season.quest->m_eQuestType != SEASON_PASS_QUEST) return;
    const std::vector<TaskBase>& days = season.quest->m_QuestTasks;
    const std::string &league = season.event->league->id, told = PlayerPrefsManager::GetString(key);
    const bool isSame = told.starts_with(league + ":");
    const auto first = isSame ? static_cast<size_t>(Text::ToInt(told.substr(league.size() + 1)).value_or(1)) : 1;
    const auto open = static_cast<size_t>(std::ranges::count_if(days, &TaskBase::IsTaskUnlocked));
    for (size_t day = first; day < open; ++day)
        Reports::Record("OnSeasonPassObjUnlocked", {{"quest", season}, {"task", days[day]}});
    if (open > first) PlayerPrefsManager::SetString(key, Text::Format("{0}:{1}", league, open));
}

/// Adds quests whose events have begun. No quest ends here, since this may be called by a task's reward while the
/// task's quest is still being counted.
void QuestSystemManager::Open()
{
    for (const auto& event : EventManager::Current().GetEvents(eGameMode::QUEST, QV_LeagueStatus::None)) {
        const std::string& league = event->league->id;
        const bool endedWhileAway = event->Status() == QV_LeagueStatus::Completed && m_records.contains(league);
        const bool isOpen = IsRunning(*event) && IsForPlayer(*event);
        const auto known = m_quests.find(league);
        const bool isNew = known == m_quests.end();
        const bool isOther = !isNew && known->second.quest && known->second.mission != event->missionData;
        // the quest had ended because the clock was wrong
        const bool hasOnlySeemedOver = !isNew && !known->second.quest && isOpen;
        if (isOther) m_records[league] = known->second.quest->Pack();
        if (isNew ? isOpen || endedWhileAway : isOther || hasOnlySeemedOver) Add(event);
    }
    for (auto& [league, quest] : m_quests)
        if (quest.quest && IsRunning(*quest.event)) {
            RememberPass(*quest.quest);
            ReportOpenDays(quest);
        }
}

/// Remembers that the player had the season pass: its rewards are then paid even after the season is over.
void QuestSystemManager::RememberPass(Quest& quest)
{
    const bool hasPass = quest.m_eQuestType == SEASON_PASS_QUEST && PlayerData::HasSeasonPass();
    if (!hasPass || std::exchange(quest.m_IsSeasonPassApplied, true)) return;
    PlayerSaveData::MarkDirty(eSave::EXISTING_EVENT_DATA);
}

/// Adapts a quest to the player's show, if its event asks for that. Such quests are written for the show Torvel: their
/// tasks and loot cases become those for the player's show.
static void UpdateForShow(const EventData& event, Quest& quest)
{
    if (!event.m_isTeamSelect) return;
    const eShowType mine = PlayerTeamSystem::Current().GetMySelectedShowType();
    for (size_t i = 0; i < quest.m_QuestTasks.size(); ++i) {
        TaskDefinition& task = quest.m_QuestTasks[i].m_TaskDefn;
        for (auto rewards : {&TaskDefinition::m_BasicRwds, &TaskDefinition::m_BonusRwds}) {
            task.*rewards = quest.m_QuestDefn.m_QuestTaskDefn[i].*rewards;
            PlayerTeamSystem::Current().OverrideGachaShards(task.*rewards, GachaType::COLLECTION_TORVEL);
        }
        const int show = TaskRules::Of(task.m_eTaskType).show;
        if (show < 1 || task.m_eTaskType >= eQuestTaskTypes::PERFORM_SPECIALS) continue;
        const auto place = static_cast<size_t>(show - 1);
        const int asked = quest.m_QuestDefn.m_QuestTaskDefn[i].m_EnumParams[place];
        const bool follows = asked == static_cast<int>(eShowType::TORVEL) && mine != eShowType::NONE;
        task.m_EnumParams[place] = follows ? static_cast<int>(mine) : asked;
    }
}

void QuestSystemManager::UpdateForShows()
{
    Open();
    for (auto& [league, quest] : m_quests)
        if (quest.quest) UpdateForShow(*quest.event, *quest.quest);
    OnChanged();
}

void QuestSystemManager::Add(const std::shared_ptr<EventData>& event)
{
    if (!event->bIsSelected && IsRunning(*event))
        // joining the event chooses the player's group, which may have other tasks
        EventManager::Current().SelectEvent(event);
    const std::string& league = event->league->id;
    EventQuest& added = m_quests[league];
    added.event = event;
    added.mission = event->missionData;
    Result<QuestDefinition> definition = QuestDefinition::Read(event->missionData);
    if (!definition) return GameLog::Error("The quest " + league + " can't be read: " + definition.Error());
    added.quest = std::make_unique<Quest>(std::move(*definition), event->objQuestMode, event->KeyOf(""),
                                          event->league->startTimeStamp);
    added.quest->isForPlayer = [event] {
        return IsForPlayer(*event) && (!AllianceEvents::IsAllianceEvent(*event) || IsInAlliance());
    };
    if (const auto record = m_records.find(league); record != m_records.end() && !added.quest->LoadData(record->second))
        GameLog::Error("What the player did in the quest " + league + " can't be read");
    UpdateForShow(*event, *added.quest);
    added.quest->RegisterQuestCallbacks();
    if (event->objQuestMode == SEASON_PASS_QUEST && IsRunning(*event))
        Reports::Record("OnSeasonObjectiveUnlockTotal", {{"quest", added}});
    OnChanged();
}

static void ReportTaskClaim(const QuestSystemManager::EventQuest& quest, const TaskBase& task, bool isManual)
{
    if (!task.IsTaskCompleted()) return;
    Reports::Record("OnSeasonPassObjBasicRwdClaim", {{"quest", quest}, {"task", task}, {"isManual", isManual}});
    if (quest.quest->m_IsSeasonPassApplied)
        Reports::Record("OnSeasonPassObjBonusRwdClaim", {{"quest", quest}, {"task", task}, {"isManual", isManual}});
}

/// Ends a quest. Rewards of a season that the player has earned but not claimed are sent to the inbox, provided that
/// the player's level was high enough to see the season.
void QuestSystemManager::Finish(EventQuest& ended)
{
    ended.quest->DeRegisterTaskCallbacks();
    std::vector<RewardLedger::Prize> unclaimed;
    if (ended.quest->m_eQuestType == SEASON_PASS_QUEST && ended.event->IsPlayerLevelEligible())
        for (const TaskBase& task : ended.quest->m_QuestTasks) {
            if (!task.CanClaim(ended.quest->m_IsSeasonPassApplied)) continue;
            const auto prizes = task.Prizes(ended.quest->m_IsSeasonPassApplied);
            unclaimed.insert(unclaimed.end(), prizes.begin(), prizes.end());
            ReportTaskClaim(ended, task, false);
        }
    const auto write = [&league = *ended.event->league] {
        league.Translate();
        return Inbox::Words{Texts::Format("k_SEASON_PASS_INBOX_TITLE", league.name),
                            Texts::Format("k_SEASON_PASS_INBOX_MSG", league.name)};
    };
    // The season may already have ended once because the clock was wrong. Rewards that were sent at that time aren't
    // sent again.
    RewardLedger& ledger = RewardLedger::Current();
    std::erase_if(unclaimed, [&](const RewardLedger::Prize& prize) { return ledger.IsPaid(prize.key); });
    if (!unclaimed.empty()) ledger.PayOnce(unclaimed, {unclaimed.front().key, write});
    PlayerSaveData::MarkDirty(eSave::EXISTING_EVENT_DATA);
    m_records[ended.event->league->id] = ended.quest->Pack();
    ended.quest.reset();
    OnChanged();
}

std::vector<const QuestSystemManager::EventQuest*> QuestSystemManager::GetAllValidQuests(eQuestType type) const
{
    std::vector<const EventQuest*> valid;
    for (const auto& event : EventManager::Current().GetEvents(eGameMode::QUEST, QV_LeagueStatus::Started)) {
        const auto known = m_quests.find(event->league->id);
        const bool isShown = known != m_quests.end() && known->second.quest && event->IsPlayerLevelEligible();
        if (isShown && known->second.quest->m_eQuestType == type) valid.push_back(&known->second);
    }
    return valid;
}

const QuestSystemManager::EventQuest* QuestSystemManager::GetValidSeasonQuest() const
{
    const auto seasons = GetAllValidQuests(SEASON_PASS_QUEST);
    return seasons.empty() ? nullptr : seasons.front();
}

static bool IsDoneByFighters(eQuestTaskTypes type)
{
    using enum eQuestTaskTypes;
    return type == FIGHT_WIN_FIGHT_TYPE || type == PERFORM_SPECIALS || type == INFLICT_DAMAGE || type == PERFORM_ACTION;
}

const QuestSystemManager::EventQuest* QuestSystemManager::GetChallenge(const std::string& eventTag,
                                                                       eDifficulty difficulty) const
{
    if (eventTag.empty()) return nullptr;
    for (const EventQuest* challenge : GetAllValidQuests(CHALLENGES_SINGLE_OBJ_QUEST)) {
        const Quest& quest = *challenge->quest;
        if (challenge->event->eventTag != eventTag || quest.m_QuestTasks.empty()) continue;
        const TaskBase& task = quest.m_QuestTasks.front();
        if (!IsDoneByFighters(task.m_TaskDefn.m_eTaskType) || !quest.CanProcessTask(task)) continue;
        // which of the numbers in the task's definition is the difficulty that the task asks for; the first one is 1
        const int asked = TaskRules::Of(task.m_TaskDefn.m_eTaskType).difficulty;
        if (task.m_TaskDefn.m_EnumParams[static_cast<size_t>(asked - 1)] == static_cast<int>(difficulty))
            return challenge;
    }
    return nullptr;
}

bool QuestSystemManager::CheckForQuestCriteria(const EventQuest& challenge,
                                               const std::vector<CharacterDetails*>& fighters)
{
    const TaskDefinition& task = challenge.quest->m_QuestTasks.front().m_TaskDefn;
    const TaskRules& rules = TaskRules::Of(task.m_eTaskType);
    return std::ranges::any_of(fighters, [&](const auto* who) { return who && rules.FitsCharacter(task, *who); });
}

QuestSystemManager::TaskCount QuestSystemManager::CountTasks(const EventData& event) const
{
    const auto count = [](const Quest& quest) {
        return TaskCount{quest.m_QuestTasks.size(),
                         static_cast<size_t>(std::ranges::count_if(quest.m_QuestTasks, &TaskBase::IsTaskCompleted))};
    };
    const std::string& league = event.league->id;
    const auto running = m_quests.find(league);
    if (running != m_quests.end() && running->second.quest) return count(*running->second.quest);
    Result<QuestDefinition> definition = QuestDefinition::Read(event.missionData);
    if (!definition) return {};
    Quest ended(std::move(*definition), event.objQuestMode, event.KeyOf(""), event.league->startTimeStamp);
    if (const auto record = m_records.find(league); record != m_records.end()) ended.LoadData(record->second);
    return count(ended);
}

int QuestSystemManager::GetSeasonQuestClaimCount() const
{
    const EventQuest* season = GetValidSeasonQuest();
    return season ? season->quest->GetClaimCount(PlayerData::HasSeasonPass()) : 0;
}

int QuestSystemManager::GetSeasonQuestBadgeCount() const
{
    const EventQuest* season = GetValidSeasonQuest();
    return GetSeasonQuestClaimCount() + (season && !season->quest->m_QuestVisited ? 1 : 0);
}

int QuestSystemManager::GetBadgeCount() const
{
    return GetSeasonQuestBadgeCount() + static_cast<int>(std::ranges::count_if(m_quests, [](const auto& it) {
               const Quest* quest = it.second.quest.get();
               return quest && quest->m_eQuestType != SEASON_PASS_QUEST && !quest->m_QuestVisited &&
                      it.second.event->IsPlayerLevelEligible();
           }));
}

void QuestSystemManager::SetVisited(const EventQuest& quest)
{
    if (std::exchange(quest.quest->m_QuestVisited, true)) return;
    PlayerSaveData::MarkDirty(eSave::EXISTING_EVENT_DATA);
    OnChanged();
}

// --- Progress and rewards

static void ReportTask(const QuestSystemManager::EventQuest& owner, const TaskBase& task)
{
    const eQuestType type = owner.quest->m_eQuestType;
    if (type == SEASON_PASS_QUEST)
        Reports::Record("OnSeasonQuestObjCompleted", {{"quest", owner}, {"task", task}});
    else if (owner.quest->IsSingleTask())
        Reports::Record("OnQuest_SingleObj_SubTask", {{"quest", owner}, {"task", task}});
    else
        Reports::Record("OnQuest_Sub_Task", {{"quest", owner}, {"task", task}});
}

static void ShowProgress(const QuestSystemManager::EventQuest& owner, const TaskBase& task, int completions)
{
    const eQuestType type = owner.quest->m_eQuestType;
    const std::string& name = owner.event->league->name;
    const bool isUnderQuests = type == eQuestType::NONE || type == SINGLE_OBJ_QUEST;
    QuestCallbackManager::ShowProgress(isUnderQuests ? Texts::Format("k_QUEST_NAMED", name) : name,
                                       task.TaskDescription(), task, completions, [type] { Quest::OnShowEvent(type); });
}

void QuestSystemManager::OnTaskProgressed(const Quest& quest, TaskBase& task, int completions)
{
    const auto mine = std::ranges::find_if(m_quests, [&](const auto& it) { return it.second.quest.get() == &quest; });
    if (mine == m_quests.end()) return;
    const EventQuest& owner = mine->second;
    QuestCallbackManager::MarkProgress(eSave::EXISTING_EVENT_DATA, completions > 0);
    if (owner.event->IsPlayerLevelEligible()) ShowProgress(owner, task, completions);
    if (completions > 0) {
        ReportTask(owner, task);
        if (task.m_TaskDefn.m_RwdPoints > 0)
            EventManager::Current().SubmitScore(*owner.event, task.m_TaskDefn.m_RwdPoints * completions);
        if (quest.m_eQuestType == SINGLE_OBJ_QUEST || quest.m_eQuestType == CHALLENGES_SINGLE_OBJ_QUEST) {
            const std::vector<RewardItem> rewards =
                RewardLedger::Current().PayOnce(task.Prizes(quest.m_IsSeasonPassApplied), "REWARD_QUEST");
            const char* title = quest.m_eQuestType == SINGLE_OBJ_QUEST ? "k_QUEST_SINGLE_RWD_POPUP_TITLE"
                                                                       : "k_CHALLENGE_SINGLE_RWD_POPUP_TITLE";
            RewardAnalyser::CacheRewards(eGameMode::QUEST, Texts::Format(title, owner.event->league->name),
                                         task.TaskDescription(), rewards);
        }
    }
    OnChanged();
}

std::vector<RewardItem> QuestSystemManager::Claim(const EventQuest& quest, size_t task)
{
    if (!quest.quest || task >= quest.quest->m_QuestTasks.size()) return {};
    const TaskBase& claimed = quest.quest->m_QuestTasks[task];
    const std::vector<RewardItem> rewards =
        RewardLedger::Current().PayOnce(claimed.Prizes(quest.quest->m_IsSeasonPassApplied), "SEASON_QUEST");
    ReportTaskClaim(quest, claimed, true);
    PlayerSaveData::MarkDirty(eSave::EXISTING_EVENT_DATA | eSave::MY_PLAYER);
    OnChanged();
    return rewards;
}

// --- Saves

/// Saves the current quests, and earlier ones for as long as the EventManager remembers their events.
Json QuestSystemManager::Pack() const
{
    Json saved = Json::Object();
    for (const auto& [league, record] : m_records)
        if (EventManager::Current().IsProgressKept(league)) saved.Set(league, record);
    for (const auto& [league, quest] : m_quests)
        if (quest.quest) saved.Set(league, quest.quest->Pack());
    return saved;
}

bool QuestSystemManager::Load(const Json& saved)
{
    m_records.clear();
    for (const auto& [league, record] : saved.AllMembers()) m_records[league] = record.Text();
    return saved.IsObject();
}
