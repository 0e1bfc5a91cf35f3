#include "modes/events/PvEProgressionData.h"

#include "core/balancing/GameVariables.h"
#include "core/data/PackedText.h"
#include "engine/base/Random.h"
#include "engine/data/Files.h"
#include "fight/episodes/BattleGroupEpisodeData.h"
#include "fight/episodes/FightBase.h"
#include "fight/flow/LevelManager.h"
#include "game/GameManager.h"
#include "items/ItemNames.h"
#include "items/tables/ItemTables.h"
#include "modes/events/CampaignData.h"
#include "modes/events/CampaignEventProgressionData.h"
#include "modes/events/EventData.h"
#include "modes/events/EventManager.h"
#include "modes/events/PlayerTeamSystem.h"
#include "modes/story/MapPayments.h"
#include "modes/story/MapRewards.h"
#include "player/BalancingRules.h"
#include "player/PlayerData.h"
#include "player/progress/PlayerProgressionData.h"
#include "player/save/PlayerSaveData.h"
#include "roster/teams/TeamSystem.h"
#include "services/analytics/Reports.h"
#include "services/remotedata/PluginsManager.h"
#include "shop/offers/GoldOffers.h"

#include <algorithm>

static constexpr const char* source = "REWARD_PVE";
static constexpr std::string_view episodeEnd = "3;";

/// Whether the mission is an episode's whole text rather than the name of a packaged file.
static bool IsPacked(const std::string& mission) { return Text::Contains(mission, ";"); }

static std::shared_ptr<EpisodeData> LoadEpisode(const EventData& event, const std::string& mission)
{
    const bool hasGroups = event.pveModeObjective == ePvEEventMode::EVENT_SET;
    if (IsPacked(mission) && hasGroups)
        return BattleGroupEpisodeData::Create(mission, event.nodeLinkData, event.nodeInfluenceData);
    if (IsPacked(mission)) return EpisodeData::Create(mission, event.nodeLinkData, event.nodeInfluenceData);
    if (!Files::IsInside(mission)) return nullptr;
    return hasGroups ? BattleGroupEpisodeData::LoadFromFile(mission) : EpisodeData::LoadFromFile(mission);
}

static std::shared_ptr<CampaignData> LoadCampaign(const std::string& mission)
{
    if (IsPacked(mission)) return CampaignData::Create(mission);
    return Files::IsInside(mission) ? CampaignData::LoadFromFile(mission) : nullptr;
}

static auto& installedWays = *new std::map<eGameMode, PvEProgressionData::Maker>;
void PvEProgressionData::Install(eGameMode mode, Maker maker) { installedWays[mode] = maker; }

static std::shared_ptr<PvEProgressionData> CreateProgression(EventData& event, const std::string& mission)
{
    if (mission.empty()) return nullptr;
    if (event.mode == eGameMode::CAMPAIGN_EVENT) {
        const std::shared_ptr<CampaignData> campaign = LoadCampaign(mission);
        return campaign ? std::make_shared<CampaignEventProgressionData>(event, campaign) : nullptr;
    }
    const auto installed = installedWays.find(event.mode);
    const bool hasEpisode = event.mode == eGameMode::PVE_EVENT || event.mode == eGameMode::ROAD_TO_GLORY ||
                            installed != installedWays.end();
    const std::shared_ptr<EpisodeData> episode = hasEpisode ? LoadEpisode(event, mission) : nullptr;
    if (!episode || episode->GetValidDifficultyCount() == 0) return nullptr;
    if (installed != installedWays.end()) return installed->second(event, episode);
    return std::make_shared<PvEProgressionData>(event, PvEProgressionData::Episodes{episode});
}

static std::shared_ptr<PvEProgressionData> MakeWay(EventData& event)
{
    // An endless event uses the player's current level for each new map; otherwise it would give beginners' prizes
    // forever.
    const bool growsWithPlayer = event.league && event.league->IsEndless;
    if (!event.promise || growsWithPlayer)
        event.promise = {.seed = static_cast<uint32_t>(Random::NewSeed()), .level = PlayerData::Level()};
    std::shared_ptr<PvEProgressionData> way;
    Random::Repeat(static_cast<uint64_t>(event.promise->seed), [&] {
        way = CreateProgression(event, event.missionData);
        // Events may have different episodes for different groups of players. If this version is too old to read the
        // one for this player, the player gets the episode for all.
        if (!way) way = CreateProgression(event, event.missionForAll);
    });
    return way;
}

bool PvEProgressionData::HasMap(const EventData& event)
{
    const auto isKnown = [](const std::string& mission) {
        return IsPacked(mission) ||
               (Files::IsInside(mission) && !PluginsManager::GetFileData(EpisodeData::PathOf(mission)).empty());
    };
    const bool needsOne = event.mode == eGameMode::PVE_EVENT || event.mode == eGameMode::CAMPAIGN_EVENT;
    return !needsOne || isKnown(event.missionData) || isKnown(event.missionForAll);
}

static std::shared_ptr<PvEProgressionData> WithEvent(const std::shared_ptr<EventData>& event,
                                                     const std::shared_ptr<PvEProgressionData>& way)
{
    const auto held =
        std::make_shared<std::pair<std::shared_ptr<EventData>, std::shared_ptr<PvEProgressionData>>>(event, way);
    return {held, held->second.get()};
}

std::shared_ptr<PvEProgressionData> PvEProgressionData::Of(const std::shared_ptr<EventData>& event)
{
    if (!event) return nullptr;
    if (!event->m_PvEMode) {
        event->m_PvEMode = MakeWay(*event);
        if (event->m_PvEMode) event->m_PvEMode->Load(event->savedProgression);
    }
    // The returned map stays valid as long as it is held, even if the event gets another one in that time.
    return WithEvent(event, event->m_PvEMode);
}

std::shared_ptr<PvEProgressionData> PvEProgressionData::MakeForOther(const std::shared_ptr<EventData>& event)
{
    return event ? WithEvent(event, MakeWay(*event)) : nullptr;
}

PvEProgressionData::PvEProgressionData(EventData& event, Episodes episodes)
    : m_event(event), m_written(std::move(episodes))
{
    const ItemTables& tables = ItemTables::Current();
    m_currentDifficultyIndex = none;
    for (const std::shared_ptr<EpisodeData>& episode : m_written) {
        MapRewards::Fill(*episode,
                         {.table = IsOfAlliance(event.mode) ? tables.m_AllianceEventRewards : tables.m_PvEEventRewards,
                          .level = m_event.promise ? m_event.promise->level : PlayerData::Level(),
                          .isOfEvent = true});
        const std::string keys = Text::Format("{0}{1}/", m_event.KeyOf("way/"), m_episodes.size());
        m_episodes.emplace_back().InitFromSO(*episode, keys);
        m_episodes.back().m_status = eStatus::ACTIVE;
    }
    UpdateForShow();
}

void PvEProgressionData::UpdateForShow()
{
    using enum eEnhancementType;
    if (!m_event.m_isTeamSelect) return;
    const PlayerTeamSystem& shows = PlayerTeamSystem::Current();
    const bool isOther = shows.GetMySelectedShowType() == eShowType::SKELDA;
    const auto follow = [&](Reward& reward) {
        shows.OverrideGachaShards(reward.m_ItemList, Gacha::GetGachaType(m_event.mode));
    };
    for (const std::shared_ptr<EpisodeData>& episode : m_written)
        for (EpisodeDifficulty& difficulty : episode->m_difficulty) {
            follow(difficulty.m_difficultyReward);
            follow(difficulty.m_completionReward);
            for (EpisodeNode& node : difficulty.Nodes) {
                eEnhancementType& raised = node.m_enhancement.enhancementType;
                if (isOther && raised == ENHANCE_GAMEPLAY_DAMAGE_SHOW_0) raised = ENHANCE_GAMEPLAY_DAMAGE_SHOW_1;
                follow(node.m_nodeReward);
                for (NodeFight& fight : node.m_nodeFightList) {
                    follow(fight.m_reward);
                    follow(fight.m_beltBonusReward);
                }
            }
        }
}

void PvEProgressionData::ReleaseTeam(Team& team)
{
    const auto event = EventManager::Current().GetEventWRTLeagueID(team.m_id);
    if (event && event->modeData.GetEligibilityActive())
        team.Reset();
    else
        team.ReleaseMembers();
}

void PvEProgressionData::LeaveEvent(eGameMode mode)
{
    Team& team = *PlayerData::Current().m_teamSystem->GetTeam(mode);
    ReleaseTeam(team);
    team.m_id.clear();
    EventManager::EventBeingPlayed(mode) = nullptr;
    PlayerSaveData::MarkDirty(eSave::MY_PLAYER);
}

void PvEProgressionData::TakeTeamFromLastEvent()
{
    Team& team = *GetWoundedTeam();
    if (team.m_id == m_event.league->id) return;
    if (m_event.modeData.GetEligibilityActive())
        team.Reset(); // the members of the last event's team may not meet this event's conditions
    else
        ReleaseTeam(team);
    team.m_id = m_event.league->id;
    PlayerSaveData::MarkDirty(eSave::MY_PLAYER);
}

void PvEProgressionData::ResetTitleFights()
{
    for (size_t i = 0; i < m_episodes.size(); ++i)
        for (const DifficultyProgressionData& map : m_episodes[i].m_difficultyProgressionData)
            if (map.IsCleared()) m_written[i]->GetDifficulty(map.m_id)->ResetTitleFights();
}

// --- Difficulties

const DifficultyProgressionData* PvEProgressionData::Map(int difficulty) const
{
    return Record().GetDifficulty(difficulty);
}

const DifficultyProgressionData* PvEProgressionData::GetDifficultyData(const Place& place) const
{
    const auto episode = static_cast<size_t>(place.episode);
    return (episode < m_episodes.size() ? m_episodes[episode] : Record()).GetDifficulty(place.difficulty);
}

int PvEProgressionData::GetCompletions(int difficulty) const
{
    const DifficultyProgressionData* map = Map(difficulty);
    return map ? map->m_replayIterationIndex : 0;
}

eDifficulty PvEProgressionData::TargetOf(int difficulty) const
{
    const auto played = static_cast<eDifficulty>(difficulty);
    const EpisodeDifficulty* map = Episode()->GetDifficulty(difficulty);
    return map ? map->GetTargetDifficulty(played) : played;
}

int PvEProgressionData::ReplayMax(int difficulty) const
{
    const bool canReplay = m_event.CanReplay || m_event.EnableDifficultyScaling;
    return canReplay ? BalancingRules::GetEventReplayMax(m_event.mode, TargetOf(difficulty)) : 0;
}

int PvEProgressionData::MostPayments(int difficulty) const
{
    return m_event.EnableDifficultyScaling ? std::max(ReplayMax(difficulty), 1) : 1;
}

bool PvEProgressionData::IsOnlyRepeated(int difficulty) const
{
    const DifficultyProgressionData* map = Map(difficulty);
    const bool isNewStart = map && map->IsCleared() && map->m_status != eStatus::ACTIVE;
    return isNewStart && !Episode()->m_IsBranchNode && !PaysAgain(difficulty);
}

bool PvEProgressionData::IsDone(int difficulty) const
{
    const DifficultyProgressionData* map = Map(difficulty);
    if (!map || map->m_status != eStatus::COMPLETED) return !map;
    if (m_event.IsEndlessEvent || (Episode()->m_IsBranchNode && !map->IsAllNodesCaptured())) return false;
    return map->m_replayIterationIndex >= ReplayMax(difficulty);
}

bool PvEProgressionData::IsCompleted() const
{
    if (m_event.pveModeObjective == ePvEEventMode::SINGLE_DIFFICULTY) return IsDone(0);
    return std::ranges::all_of(Record().m_difficultyProgressionData,
                               [this](const DifficultyProgressionData& map) { return IsDone(map.m_id); });
}

bool PvEProgressionData::IsOpen(int difficulty) const
{
    const bool isInOrder = m_event.SequentialDifficulty || m_event.pveModeObjective == ePvEEventMode::SEASONAL;
    const bool isNext = !isInOrder || difficulty == 0 || GetCompletions(difficulty - 1) > 0;
    return isNext && !IsDone(difficulty) && m_event.Status() == QV_LeagueStatus::Started;
}

bool PvEProgressionData::IsUnderWay() const
{
    return std::ranges::any_of(m_episodes, [](const EpisodeProgressionData& episode) {
        return std::ranges::count(episode.m_difficultyProgressionData, eStatus::ACTIVE,
                                  &DifficultyProgressionData::m_status) > 0;
    });
}

bool PvEProgressionData::IsPaid(int difficulty) const { return (difficultyCostData & (1 << (difficulty % 32))) != 0; }

Currency PvEProgressionData::GetEntryCost(int difficulty) const
{
    const DifficultyProgressionData* map = Map(difficulty);
    if (!map || map->m_status == eStatus::ACTIVE) return {}; // no price, since the player is on this map already
    const int ownCost = Episode()->GetDifficulty(difficulty)->m_entyCost_Override;
    const eCostDebitFrequencey frequency = Episode()->m_costDebitFrequencey;
    const bool mustPay =
        !m_event.IsPaidOnce || frequency == eCostDebitFrequencey::EVERY_ENTRY_DIFFICULTY ||
        (frequency == eCostDebitFrequencey::ONCE_PER_DIFFICULTY && ownCost != -1 && !IsPaid(difficulty));
    const Currency cost{m_event.modeData.costType,
                        static_cast<float>(ownCost != -1 ? ownCost : m_event.modeData.Cost())};
    return mustPay && cost.Valid() ? cost : Currency();
}

static void ReportEntryPrice(const EventData& event, const Currency& cost)
{
    if (event.mode != eGameMode::PVE_EVENT && event.mode != eGameMode::ROAD_TO_GLORY) return;
    Reports::Record("OnEventsBegin", {{"event", event},
                                      {"isAllowed", true},
                                      {"step", "Paid"},
                                      {"currency", cost.Type},
                                      {"price", static_cast<int>(cost.Amount)}});
}

void PvEProgressionData::EnterDifficulty(int difficulty, const Answer& answer)
{
    if (!m_event.bIsSelected || !IsOpen(difficulty)) return answer(false);
    const Currency cost = GetEntryCost(difficulty);
    const auto enter = [this, event = m_event.shared_from_this(), difficulty, answer, cost](bool can) {
        if (can) Stand(difficulty, cost.Valid());
        if (can && cost.Valid()) ReportEntryPrice(*event, cost);
        answer(can);
    };
    if (!cost.Valid()) return enter(true);
    // asked again after the player's answer, since the event may have got another map by then
    const auto isOpen = [this, event = m_event.shared_from_this(), difficulty] {
        return event->m_PvEMode.get() == this && event->bIsSelected && IsOpen(difficulty);
    };
    PlayerData::Current().m_wallet.AttemptDebit(cost.Type, static_cast<int>(cost.Amount), "PaidPVEEvent", enter,
                                                isOpen);
}

void PvEProgressionData::Stand(int difficulty, bool isPaid)
{
    m_event.IsPaidOnce = true;
    // if the player changes the difficulty, the unpaid node of the old one is given up
    if (difficulty != m_currentDifficultyIndex) m_event.unpaid.reset();
    difficultyCostData |= 1 << (difficulty % 32);
    m_currentDifficultyIndex = Record().m_currentDifficulty = difficulty;
    ResetTitleFights();
    DifficultyProgressionData& map = *CurrentMap();
    if (map.m_status == eStatus::COMPLETED) map.ResetDifficultyProgression();
    if (map.m_status != eStatus::ACTIVE) map.m_status = eStatus::UNLOCKED;
    m_currentNodeIndex = map.GetCurrentNode(Episode()->m_IsBranchNode);
    if (isPaid) {
        map.m_status = eStatus::ACTIVE;
        SetNodeActive(m_currentNodeIndex);
    }
    PlayerSaveData::MarkDirty(Section() | eSave::WALLET);
}

// --- Functions of MapProgression

eGameMode PvEProgressionData::Mode() const { return m_event.mode; }
eSave PvEProgressionData::Section() const { return eSave::EXISTING_EVENT_DATA; }
std::shared_ptr<EpisodeData> PvEProgressionData::Episode() const
{
    return m_written[static_cast<size_t>(m_currentEpisodeIndex)];
}

/// Resets all difficulties, including others that the player has half finished.
void PvEProgressionData::ResetProgression()
{
    Episode()->ResetUserChosenEnhancement();
    for (DifficultyProgressionData& map : Record().m_difficultyProgressionData) map.ResetDifficultyProgression();
    m_event.unpaid.reset();
    m_currentNodeIndex = 0;
    m_currentDifficultyIndex = none;
    nodeProgress.reset();
    GetWoundedTeam()->ResetCharacters();
    PlayerSaveData::MarkDirty(Section() | eSave::MY_PLAYER);
}

// --- Functions of ModeProgression

ModeProgression::Place PvEProgressionData::GetPlace() const
{
    return {.episode = m_currentEpisodeIndex,
            .node = m_currentNodeIndex,
            .difficulty = m_currentDifficultyIndex,
            .target = TargetOf(m_currentDifficultyIndex)};
}

static EventCommonData& Streaks() { return PlayerProgressionData::Current().m_pveCommonData; }
ModeProgression::Streak PvEProgressionData::GetStreak() const
{
    return {Streaks().CurrentWinStreak, Streaks().CurrentLosingStreak};
}

/// Returns the factor for the opponents' strength, which grows each time that the player finishes the difficulty.
float PvEProgressionData::GetOpponentMultiplier(int difficulty) const
{
    if (!m_event.EnableDifficultyScaling || !Map(difficulty)) return 1.0f;
    // a campaign's chapters count as its difficulties
    const bool isCampaign = m_event.mode == eGameMode::CAMPAIGN_EVENT;
    return GameVariables::Instance().PvEModeConfig.StrengthOf(
        static_cast<size_t>(isCampaign ? m_currentEpisodeIndex : difficulty), GetCompletions(difficulty));
}

Team* PvEProgressionData::GetWoundedTeam() { return PlayerData::Current().m_teamSystem->GetTeam(Mode()); }
bool PvEProgressionData::AllowsHealing() const { return !m_event.m_isHealReviveDisabled; }

MatchOutcome PvEProgressionData::HandleWin()
{
    if (!CurrentMap()) return {};
    const EpisodeNode& node = *Episode()->GetDifficulty(m_currentDifficultyIndex)->GetNode(m_currentNodeIndex);
    if (const FightBase* fight = GameManager::CurrentFight(); fight && FightBase::GetFightTitle(fight->m_fightType))
        MapPayments(*this, source).GiveBelt();
    hasMissedMove = !LevelManager::CheckIfHasDoneMove(node);
    if (hasMissedMove && !PaysWinWithoutMove()) return {};
    Streaks().CountWin();
    m_event.unpaid = {.fight = GameManager::m_instance->m_currentFightIndex, .leadsOn = !hasMissedMove};
    PlayerSaveData::MarkDirty(Section() | eSave::PROGRESSION);
    if (!WaitsForServer()) return PayNode();
    // the save is written at once, since the game may end before the player gets the node's rewards
    GameManager::Manager<PlayerSaveData>()->SetDirty(Section(), true, false);
    return {};
}

MatchOutcome PvEProgressionData::HandleLoss()
{
    Streaks().ResetWinStreak();
    CountLoss();
    PlayerSaveData::MarkDirty(Section() | eSave::PROGRESSION);
    return {};
}

MatchOutcome PvEProgressionData::PayNode()
{
    const EventData::UnpaidNode won = *std::exchange(m_event.unpaid, std::nullopt);
    MapPayments payments(*this, source);
    GameManager::m_instance->m_currentFightIndex = won.fight;
    won.leadsOn ? void(Advance(payments)) : RepeatNode(payments);
    PlayerSaveData::MarkDirty(Section() | eSave::MY_PLAYER);
    MatchOutcome outcome = payments.Outcome();
    outcome.isUrgent = true;
    return outcome;
}

bool PvEProgressionData::PassNode()
{
    m_event.unpaid.reset();
    MapPayments payments(*this, source);
    const bool goesOn = Advance(payments);
    PlayerSaveData::MarkDirty(Section() | eSave::MY_PLAYER);
    return goesOn;
}

/// Pays the rewards of the current node. The player stays there and can fight it again.
void PvEProgressionData::RepeatNode(MapPayments& payments)
{
    payments.PayNode();
    CurrentMap()->GetNodeData(m_currentNodeIndex)->m_status = eStatus::UNLOCKED;
}

bool PvEProgressionData::Advance(MapPayments& payments)
{
    m_event.bIsPlayed = true;
    if (PayAndGoOn(payments)) return true;
    FinishDifficulty(payments);
    GetWoundedTeam()->ResetCharacters();
    return false;
}

static void ReportEndOfDifficulty(eGameMode mode, bool isWhole, const Reward& reward)
{
    const MapPayments::Rewards rewards = Utility::GenerateValidRewardList(reward.m_ItemList, 1.0f);
    Reports::Record("OnDifficultyPaid", {{"mode", mode}, {"isWhole", isWhole}, {"rewards", rewards}});
}

void PvEProgressionData::FinishDifficulty(MapPayments& payments)
{
    const EpisodeDifficulty& written = *Episode()->GetDifficulty(m_currentDifficultyIndex);
    DifficultyProgressionData& map = *CurrentMap();
    if (PaysAgain(m_currentDifficultyIndex) && payments.Pay(written.m_difficultyReward))
        ReportEndOfDifficulty(Mode(), false, written.m_difficultyReward);
    payments.PayBoxes(map.m_currentPath);
    map.FinishPath();
    ++map.m_replayIterationIndex;
    if ((!Episode()->m_IsBranchNode || map.IsAllNodesCaptured()) &&
        payments.PayOnce(map.KeyOfWhole(), written.m_completionReward, CompletionTitle()))
        ReportEndOfDifficulty(Mode(), true, written.m_completionReward);
    map.m_status = eStatus::COMPLETED;
    OnEpisodeCompleted(*this);
    m_currentNodeIndex = 0;
    Episode()->ResetUserChosenEnhancement();
    if (IsCompleted()) Record().SetStatus(eStatus::COMPLETED);
}

// --- The saved text

std::string PvEProgressionData::PackEpisodes() const
{
    std::string text;
    for (const EpisodeProgressionData& episode : m_episodes)
        text += episode.Pack(m_currentDifficultyIndex) + std::string(episodeEnd);
    return text;
}

bool PvEProgressionData::LoadEpisodes(const std::string& text)
{
    bool isSound = true;
    const std::vector<std::string> texts = Text::Split(text, episodeEnd);
    for (size_t i = 0; i < std::min(texts.size(), m_episodes.size()); ++i)
        if (!texts[i].empty()) isSound &= m_episodes[i].Load(texts[i], *m_written[i]);
    return isSound;
}

void PvEProgressionData::Pack(PackedText& f)
{
    f.SkipField(); // a part of the saved text that was never used
    eStatus status = eStatus::UNLOCKED;
    f(status, eStatus::LOCKED);
    for (int* number : {&m_currentEpisodeIndex, &m_currentDifficultyIndex, &m_currentNodeIndex}) f(*number, 0);
    // all events share one record of wins in a row, which is saved elsewhere
    for (int streak = 0; streak < 4; ++streak) f.SkipField("0");
    f.Part([&] { return PackEpisodes(); }, [&](const std::string& text) { return LoadEpisodes(text); });
    f.Part([&] { return TitleMatchOfferItem::Pack(m_titleOfferItem); },
           [&](const std::string& text) { m_titleOfferItem = TitleMatchOfferItem::Read(text); });
    f(difficultyCostData, 0);
}

std::string PvEProgressionData::Pack() const { return PackedText::Write(fieldEnd, *this); }

bool PvEProgressionData::Load(const std::string& text)
{
    const bool isSound = text.empty() || PackedText::Read(text, fieldEnd, *this);
    CorrectPlace();
    return isSound;
}

void PvEProgressionData::CorrectPlace()
{
    if (static_cast<size_t>(m_currentEpisodeIndex) >= m_episodes.size()) m_currentEpisodeIndex = 0;
    ResetTitleFights();
    if (!CurrentMap()) m_currentDifficultyIndex = none;
    m_currentNodeIndex = CurrentMap() ? CurrentMap()->GetCurrentNode(Episode()->m_IsBranchNode) : 0;
}
