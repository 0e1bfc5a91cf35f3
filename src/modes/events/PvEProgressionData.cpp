#include "modes/events/PvEProgressionData.h"

#include "core/data/PackedText.h"
#include "engine/data/Files.h"
#include "engine/data/Text.h"
#include "fight/episodes/EpisodeData.h"
#include "fight/episodes/FightBase.h"
#include "fight/flow/LevelManager.h"
#include "game/GameManager.h"
#include "items/tables/ItemTables.h"
#include "modes/events/EventData.h"
#include "modes/story/MapPayments.h"
#include "modes/story/MapRewards.h"
#include "player/BalancingRules.h"
#include "player/PlayerData.h"
#include "player/progress/PlayerProgressionData.h"
#include "player/save/PlayerSaveData.h"
#include "roster/teams/TeamSystem.h"

#include <algorithm>

static constexpr const char* source = "REWARD_PVE";

/// Endless events name a packaged file; all others bring their episode with them.
static std::shared_ptr<EpisodeData> LoadEpisode(const EventData& event)
{
    if (event.mode != eGameMode::PVE_EVENT || event.missionData.empty()) return nullptr;
    if (!event.IsEndlessEvent)
        return EpisodeData::Create(event.missionData, event.nodeLinkData, event.nodeInfluenceData);
    return Files::IsInside(event.missionData) ? EpisodeData::LoadFromFile(event.missionData) : nullptr;
}

std::shared_ptr<PvEProgressionData> PvEProgressionData::Of(const std::shared_ptr<EventData>& event)
{
    if (!event) return nullptr;
    if (!event->m_PvEMode) {
        const std::shared_ptr<EpisodeData> episode = LoadEpisode(*event);
        if (!episode || episode->GetValidDifficultyCount() == 0) return nullptr;
        constexpr int beltList = 2;
        MapRewards::Fill(*episode, ItemTables::Current().m_PvEEventRewards, beltList);
        event->m_PvEMode = std::make_shared<PvEProgressionData>(*event, episode);
        event->m_PvEMode->Load(event->savedProgression);
    }
    return {event, event->m_PvEMode.get()};
}

PvEProgressionData::PvEProgressionData(EventData& event, std::shared_ptr<EpisodeData> episode)
    : m_event(event), m_episode(std::move(episode))
{
    m_currentDifficultyIndex = none;
    m_episodes.emplace_back().InitFromSO(*m_episode);
    m_episodes.front().m_status = eStatus::ACTIVE;
}

void PvEProgressionData::TakeTeam()
{
    Team& team = *GetWoundedTeam();
    if (team.m_id == m_event.league->id) return;
    if (m_event.modeData.GetEligibilityActive())
        team.Reset(); // not everybody may come
    else
        team.ResetCharacters();
    team.m_id = m_event.league->id;
    PlayerSaveData::MarkDirty(eSave::MY_PLAYER);
}

void PvEProgressionData::ResetTitleFights()
{
    for (const DifficultyProgressionData& map : m_episodes.front().m_difficultyProgressionData)
        if (map.IsCleared()) m_episode->GetDifficulty(map.m_id)->ResetTitleFights();
}

// --- Its difficulties

const DifficultyProgressionData* PvEProgressionData::Map(int difficulty) const
{
    return m_episodes.front().GetDifficulty(difficulty);
}

const DifficultyProgressionData* PvEProgressionData::GetDifficultyData(const Place& place) const
{
    return Map(place.difficulty);
}

int PvEProgressionData::GetCompletions(int difficulty) const
{
    const DifficultyProgressionData* map = Map(difficulty);
    return map ? map->m_replayIterationIndex : 0;
}

static eDifficulty TargetOf(EpisodeData& episode, int difficulty)
{
    const auto played = static_cast<eDifficulty>(difficulty);
    const EpisodeDifficulty* map = episode.GetDifficulty(difficulty);
    return map ? map->GetTargetDifficulty(played) : played;
}

/// How often it pays, and can be played.
static int ReplayMax(const EventData& event, eDifficulty difficulty)
{
    return event.CanReplay || event.EnableDifficultyScaling ? BalancingRules::GetEventReplayMax(event.mode, difficulty)
                                                            : 0;
}

bool PvEProgressionData::IsDone(int difficulty) const
{
    const DifficultyProgressionData* map = Map(difficulty);
    if (!map || map->m_status != eStatus::COMPLETED) return !map;
    if (m_event.IsEndlessEvent || (m_episode->m_IsBranchNode && !map->IsAllNodesCaptured())) return false;
    return map->m_replayIterationIndex >= ReplayMax(m_event, TargetOf(*m_episode, difficulty));
}

bool PvEProgressionData::IsOpen(int difficulty) const
{
    const bool isNext = !m_event.SequentialDifficulty || difficulty == 0 || GetCompletions(difficulty - 1) > 0;
    return isNext && !IsDone(difficulty) && m_event.Status() == QV_LeagueStatus::Started;
}

bool PvEProgressionData::IsPaid(int difficulty) const { return (difficultyCostData & (1 << (difficulty % 32))) != 0; }

int PvEProgressionData::GetEntryCost(int difficulty) const
{
    const DifficultyProgressionData* map = Map(difficulty);
    if (!map || map->m_status == eStatus::ACTIVE) return 0; // he is on his way there
    const int ownCost = m_episode->GetDifficulty(difficulty)->m_entyCost_Override;
    const eCostDebitFrequencey frequency = m_episode->m_costDebitFrequencey;
    const bool mustPay =
        !m_event.IsPaidOnce || frequency == eCostDebitFrequencey::EVERY_ENTRY_DIFFICULTY ||
        (frequency == eCostDebitFrequencey::ONCE_PER_DIFFICULTY && ownCost != -1 && !IsPaid(difficulty));
    return mustPay ? std::max(ownCost != -1 ? ownCost : m_event.modeData.Cost(), 0) : 0;
}

bool PvEProgressionData::EnterDifficulty(int difficulty)
{
    if (!m_event.bIsSelected || !IsOpen(difficulty)) return false;
    const int cost = GetEntryCost(difficulty);
    if (cost > 0 && !PlayerData::Current().m_wallet.AttemptDebit(m_event.modeData.costType, cost, "PVE_EVENT_ENTRY"))
        return false;
    m_event.IsPaidOnce = true;
    difficultyCostData |= 1 << (difficulty % 32);
    m_currentDifficultyIndex = m_episodes.front().m_currentDifficulty = difficulty;
    ResetTitleFights();
    DifficultyProgressionData& map = *CurrentMap();
    if (map.m_status == eStatus::COMPLETED) map.ResetDifficultyProgression();
    if (map.m_status != eStatus::ACTIVE) map.m_status = eStatus::UNLOCKED;
    m_currentNodeIndex = map.GetCurrentNode(m_episode->m_IsBranchNode);
    PlayerSaveData::MarkDirty(Section() | eSave::WALLET);
    return true;
}

// --- As a mode with maps

eGameMode PvEProgressionData::Mode() const { return eGameMode::PVE_EVENT; }
eSave PvEProgressionData::Section() const { return eSave::EXISTING_EVENT_DATA; }

void PvEProgressionData::ResetProgression()
{
    if (DifficultyProgressionData* map = CurrentMap()) {
        m_episode->ResetUserChosenEnhancement();
        map->ResetDifficultyProgression();
    }
    m_currentNodeIndex = 0;
    m_currentDifficultyIndex = none;
    GetWoundedTeam()->ResetCharacters();
    PlayerSaveData::MarkDirty(Section() | eSave::MY_PLAYER);
}

// --- As the progression of a match

ModeProgression::Place PvEProgressionData::GetPlace() const
{
    return {.episode = m_currentEpisodeIndex,
            .node = m_currentNodeIndex,
            .difficulty = m_currentDifficultyIndex,
            .target = TargetOf(*m_episode, m_currentDifficultyIndex)};
}

static EventCommonData& Streaks() { return PlayerProgressionData::Current().m_pveCommonData; }
ModeProgression::Streak PvEProgressionData::GetStreak() const
{
    return {Streaks().CurrentWinStreak, Streaks().CurrentLosingStreak};
}

Team* PvEProgressionData::GetWoundedTeam() { return &PlayerData::Current().m_teamSystem->m_pveEventTeam; }
bool PvEProgressionData::AllowsHealing() const { return !m_event.m_isHealReviveDisabled; }

MatchOutcome PvEProgressionData::HandleWin()
{
    MapPayments payments(*this, source);
    if (!CurrentMap() || !LevelManager::CheckIfHasDoneMove(
                             *m_episode->GetDifficulty(m_currentDifficultyIndex)->GetNode(m_currentNodeIndex)))
        return {};
    Streaks().CountWin();
    if (const FightBase* fight = GameManager::CurrentFight(); fight && FightBase::GetFightTitle(fight->m_fightType))
        payments.GiveBelt();
    Advance(payments);
    PlayerSaveData::MarkDirty(Section() | eSave::PROGRESSION);
    MatchOutcome outcome = payments.Outcome();
    outcome.isUrgent = true;
    return outcome;
}

MatchOutcome PvEProgressionData::HandleLoss()
{
    Streaks().ResetWinStreak();
    CountLoss();
    PlayerSaveData::MarkDirty(Section() | eSave::PROGRESSION);
    return {};
}

bool PvEProgressionData::PassNode()
{
    MapPayments payments(*this, source);
    const bool goesOn = Advance(payments);
    PlayerSaveData::MarkDirty(Section() | eSave::MY_PLAYER);
    return goesOn;
}

bool PvEProgressionData::Advance(MapPayments& payments)
{
    m_event.bIsPlayed = true;
    if (PayAndGoOn(payments)) return true;
    FinishDifficulty(payments);
    GetWoundedTeam()->ResetCharacters();
    return false;
}

void PvEProgressionData::FinishDifficulty(MapPayments& payments)
{
    const EpisodeDifficulty& written = *m_episode->GetDifficulty(m_currentDifficultyIndex);
    DifficultyProgressionData& map = *CurrentMap();
    const int limit = ReplayMax(m_event, TargetOf(*m_episode, m_currentDifficultyIndex));
    const bool paysAgain = m_event.EnableDifficultyScaling && map.m_replayIterationIndex < limit;
    if (!map.IsCleared() || paysAgain) payments.Pay(written.m_difficultyReward);
    payments.PayBoxes(map.m_currentPath);
    map.FinishPath();
    ++map.m_replayIterationIndex;
    if (!m_episode->m_IsBranchNode || map.IsAllNodesCaptured())
        payments.PayOnce(written.m_completionReward, map.m_Completion100RwdGiven, map.m_Completion100RwdGivenNow);
    map.m_status = eStatus::COMPLETED;
    OnEpisodeCompleted(*this);
    m_currentNodeIndex = 0;
    m_episode->ResetUserChosenEnhancement();
    bool isOver = true;
    for (const DifficultyProgressionData& each : m_episodes.front().m_difficultyProgressionData)
        isOver &= IsDone(each.m_id);
    if (isOver) m_episodes.front().SetStatus(eStatus::COMPLETED);
}

// --- Its text

struct PackedPvEProgress
{
    static constexpr std::string_view fieldEnd = "33;", episodeEnd = "3;";
    PvEProgressionData& way;

    void Pack(PackedText& f)
    {
        f.Unused(); // an identifier that it never had
        eStatus status = eStatus::UNLOCKED;
        f(status, eStatus::LOCKED);
        for (int* number : {&way.m_currentEpisodeIndex, &way.m_currentDifficultyIndex, &way.m_currentNodeIndex})
            f(*number, 0);
        for (int streak = 0; streak < 4; ++streak) f.Unused("0"); // events have them together
        f.Part([&] { return PackEvents(); }, [&](const std::string& text) { return LoadEvents(text); });
        f.Unused();
        f(way.difficultyCostData, 0);
    }

    std::string PackEvents() const
    {
        std::string text;
        for (const EpisodeProgressionData& episode : way.m_episodes)
            text += episode.Pack(way.m_currentDifficultyIndex) + std::string(episodeEnd);
        return text;
    }
    bool LoadEvents(const std::string& text)
    {
        bool isSound = true;
        const std::vector<std::string> texts = Text::Split(text, episodeEnd);
        for (size_t i = 0; i < std::min(texts.size(), way.m_episodes.size()); ++i)
            if (!texts[i].empty()) isSound &= way.m_episodes[i].Load(texts[i], *way.m_episode);
        return isSound;
    }
};

std::string PvEProgressionData::Pack() const
{
    return PackedText::Write(PackedPvEProgress::fieldEnd, PackedPvEProgress{const_cast<PvEProgressionData&>(*this)});
}

/// Wherever the text leads, he can go on from there.
bool PvEProgressionData::Load(const std::string& text)
{
    PackedPvEProgress packed{*this};
    const bool isSound = text.empty() || PackedText::Read(text, PackedPvEProgress::fieldEnd, packed);
    m_currentEpisodeIndex = 0;
    ResetTitleFights();
    if (!CurrentMap()) m_currentDifficultyIndex = none;
    m_currentNodeIndex = CurrentMap() ? CurrentMap()->GetCurrentNode(m_episode->m_IsBranchNode) : 0;
    return isSound;
}
