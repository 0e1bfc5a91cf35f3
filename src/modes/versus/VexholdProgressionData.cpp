#include "modes/versus/VexholdProgressionData.h"

#include "backend/async/QV_AsyncMultiplayer.h"
#include "core/balancing/GameVariables.h"
#include "core/data/PackedText.h"
#include "engine/base/Fnv1a.h"
#include "engine/data/Text.h"
#include "fight/episodes/EpisodeNode.h"
#include "fight/episodes/FightBase.h"
#include "game/GameManager.h"
#include "items/eItemCategory.h"
#include "modes/events/EventManager.h"
#include "modes/events/EventReader.h"
#include "modes/story/eStatus.h"
#include "player/PlayerData.h"
#include "player/inventory/PlayerInventory.h"
#include "player/save/PlayerSaveData.h"
#include "roster/CharacterDetails.h"
#include "roster/Warehouse.h"
#include "roster/master/OpponentChoice.h"
#include "services/analytics/Reports.h"

#include <algorithm>
#include <cmath>

using enum eVexholdPlayerChoice;
using enum eVexholdPhases;

static constexpr ItemId token{eItemCategory::VH_TOKEN};

// --- Layout of the tournament

/// Returns the bout whose winner takes this place in a later bout.
static int Feeder(int node, int slot)
{
    constexpr int first = 4;
    return (node - first) * 2 + slot;
}

eVexholdPhases VexholdProgressionData::GetNodePhase(int node)
{
    constexpr int lastQuarter = 3;
    return node <= lastQuarter ? QuarterFinals : node < finalNode ? SemiFinals : Finals;
}

/// Makes a number from the text that looks random, but is the same on all devices.
static uint32_t NumberFromText(const std::string& text)
{
    uint32_t lot = Fnv1a::Hash32(text);
    lot ^= lot >> 15;
    lot *= 2246822519u;
    return lot ^ lot >> 13;
}

// --- The event

std::shared_ptr<VexholdProgressionData> VexholdProgressionData::Of(const std::shared_ptr<EventData>& event)
{
    if (!event || event->mode != eGameMode::VEXHOLD) return nullptr;
    if (!event->m_VexholdProgressionData) {
        auto cage = std::make_shared<VexholdProgressionData>(*event);
        if (cage->m_superstars.empty()) return nullptr;
        cage->Load(event->savedProgression);
        event->m_VexholdProgressionData = cage;
    }
    return {event, static_cast<VexholdProgressionData*>(event->m_VexholdProgressionData.get())};
}

/// Returns the player's tournament. Of several open ones, it is the one that began last, since that leaves the player
/// the most time.
std::shared_ptr<EventData> VexholdProgressionData::FindForPlayer()
{
    const EventManager::Events running =
        EventManager::Current().GetEvents(eGameMode::VEXHOLD, QV_LeagueStatus::Started);
    std::shared_ptr<EventData> own, open;
    for (const auto& event : running) { // `running` is sorted by the events' ends, so the last suitable event is kept
        const auto cage = Of(event);
        if (cage && cage->IsPlayers()) own = event;
        if (cage && cage->CurrentPhase() == Selection) open = event;
    }
    if (own || open) return own ? own : open;
    return running.empty() ? nullptr : running.front();
}

/// Shuffles each half of the table by the league's id. Variants of the same wrestler are in different halves, so that
/// they can only meet in the last bout.
static void Shuffle(std::vector<VexholdProgressionData::Superstar>& superstars, const std::string& league)
{
    const size_t half = superstars.size() / 2;
    for (size_t from : {size_t{0}, half})
        for (size_t i = half - 1; i > 0; --i)
            std::swap(superstars[from + i],
                      superstars[from + NumberFromText(league + std::to_string(from + i)) % (i + 1)]);
}

Result<std::vector<const CharacterDetails*>> VexholdProgressionData::ReadSuperstars(const Json& extra)
{
    std::vector<const CharacterDetails*> superstars;
    for (const Json& name : extra["superstars"].AllItems()) {
        superstars.push_back(Warehouse::Current().m_CharMasterCollection.GetCharacter(name.Text()));
        if (!superstars.back()) return Failure{"there is no " + name.Text()};
    }
    const auto men = std::ranges::count(superstars, true, &CharacterDetails::m_IsMale);
    constexpr int all = SuperstarWins::superstars;
    if (superstars.size() != all) return Failure{Text::Format("a cage is for {0}, not {1}", all, superstars.size())};
    if (men != 0 && men != all) return Failure{"men and women don't meet in a cage"};
    return superstars;
}

VexholdProgressionData::VexholdProgressionData(EventData& event)
    : m_event(event), m_times(CageTimes::Read(event.extra)), m_wins(event.league->id)
{
    const Json& extra = event.extra;
    const Json& retries = extra["VexholdRetryCosts"];
    const auto number = [](const Json& said, const std::string& key, int otherwise) {
        return std::max(Text::ToInt(EventReader::TextOf(said[key.c_str()])).value_or(otherwise), 0);
    };
    constexpr int tries = 3;
    for (size_t i = 0; i < m_retries.size(); ++i)
        m_retries[i] = number(retries, EnumText(static_cast<eVexholdPhases>(i + 1)) + "MaxRetry", tries);
    m_scores = VexholdScores::Read(extra["VexholdScores"]);
    const float rating = static_cast<float>(number(extra, "rating", 0));
    for (const CharacterDetails* original : ReadSuperstars(extra).ValueOr({}))
        m_superstars.push_back(MakeWithRating(*original, rating));
    if (!m_superstars.empty()) Shuffle(m_superstars, event.league->id);
    m_playerChoices.fill(NotSelected);
    m_NodeStatus.fill(eStatus::UNLOCKED);
}

// --- Phases and their times

int64_t VexholdProgressionData::StartOf(eVexholdPhases phase) const
{
    return m_event.league->StartTime() + m_times.StartOf(phase);
}
int64_t VexholdProgressionData::EndOf(eVexholdPhases phase) const
{
    return m_event.league->StartTime() + m_times.EndOf(phase);
}

eVexholdPhases VexholdProgressionData::CurrentPhase() const
{
    for (const eVexholdPhases phase : {Selection, QuarterFinals, SemiFinals, Finals})
        if (GameManager::TimeInSeconds() < EndOf(phase)) return phase;
    return Results;
}

bool VexholdProgressionData::IsFightButtonDisabled() const
{
    // seconds that a long fight takes
    const int64_t longFight = GameVariables::Instance().VHFightButtonDisableTimerBeforePhaseChanges;
    const eVexholdPhases phase = CurrentPhase();
    return phase != Selection && EndOf(phase) - GameManager::TimeInSeconds() < longFight;
}

// --- Pairings and winners

NodeWinner NodeWinner::Of(int first, int second)
{
    const double all = first + second;
    if (first == second) return {Character2, 49.9, 50.1, first == 0};
    const double rate = std::nearbyint(first / all * 10'000.0) / 100.0;
    return {first > second ? Character1 : Character2, rate, std::nearbyint((100.0 - rate) * 100.0) / 100.0};
}

int VexholdProgressionData::SuperstarNumber(int node, int slot) const
{
    if (GetNodePhase(node) == QuarterFinals) return 2 * node + slot;
    if (CurrentPhase() < GetNodePhase(node)) return -1;
    const int before = Feeder(node, slot);
    return SuperstarNumber(before, static_cast<int>(GetNodeWinner(before).Winner));
}

static int RoundOf(eVexholdPhases phase) { return static_cast<int>(phase) - static_cast<int>(QuarterFinals); }

bool VexholdProgressionData::IsAlone() const
{
    return !QV_AsyncMultiplayer::HasAccount() || std::ranges::any_of(m_ownFights, [](int won) { return won > 0; });
}

/// In each bout of the tournament, players fight for one of its two wrestlers. Returns how many of these fights were
/// won for the wrestler `slot` (0 or 1) of the bout `node`, by made-up players and by real ones.
int VexholdProgressionData::WinsFor(int node, int slot) const
{
    constexpr uint32_t fewest = 6, more = 19;
    const eVexholdPhases phase = GetNodePhase(node);
    const std::string who = Text::Format("{0}/{1}/{2}", m_event.league->id, node, SuperstarNumber(node, slot));
    const int64_t gone =
        std::clamp<int64_t>(GameManager::TimeInSeconds() - StartOf(phase), 0, EndOf(phase) - StartOf(phase));
    const auto others =
        static_cast<int64_t>(fewest + NumberFromText(who) % more) * gone / (EndOf(phase) - StartOf(phase));
    return static_cast<int>(others) + (IsAlone() ? m_ownFights[static_cast<size_t>(2 * node + slot)]
                                                 : m_wins.WinsOf(RoundOf(phase), SuperstarNumber(node, slot)));
}

/// Whether the winners of all rounds before this phase are final. True without a network, since the player would
/// otherwise miss one round after another.
bool VexholdProgressionData::AreRoundsFinalBefore(eVexholdPhases phase) const
{
    return !QV_AsyncMultiplayer::IsInitialized() || IsAlone() ||
           std::ranges::all_of(std::array{QuarterFinals, SemiFinals, Finals}, [&](eVexholdPhases before) {
               return before >= phase || m_wins.IsFinal(RoundOf(before), EndOf(before));
           });
}

SuperstarWins::Ends VexholdProgressionData::RoundEnds() const
{
    return {EndOf(QuarterFinals), EndOf(SemiFinals), EndOf(Finals)};
}

void VexholdProgressionData::SendWins()
{
    for (const auto& event : EventManager::Current().GetEvents(eGameMode::VEXHOLD, QV_LeagueStatus::Started, true))
        if (const auto cage = Of(event)) cage->m_wins.Send(cage->RoundEnds());
}

void VexholdProgressionData::RefreshWins()
{
    for (const eVexholdPhases phase : {QuarterFinals, SemiFinals, Finals})
        if (CurrentPhase() >= phase) m_wins.Refresh(RoundOf(phase), EndOf(phase));
}

NodeWinner VexholdProgressionData::GetNodeWinner(int node) const
{
    return CurrentPhase() < GetNodePhase(node) ? NodeWinner() : NodeWinner::Of(WinsFor(node, 0), WinsFor(node, 1));
}

VexholdProgressionData::Superstar VexholdProgressionData::GetSuperStarForNode(int node,
                                                                              eVexholdPlayerChoice choice) const
{
    const int number =
        choice == Character1 || choice == Character2 ? SuperstarNumber(node, static_cast<int>(choice)) : -1;
    return number < 0 ? nullptr : m_superstars[static_cast<size_t>(number)];
}

VexholdProgressionData::Superstar VexholdProgressionData::Champion() const
{
    const bool isKnown = CurrentPhase() == Results && AreRoundsFinalBefore(Results);
    return isKnown ? GetSuperStarForNode(finalNode, GetNodeWinner(finalNode).Winner) : nullptr;
}

// --- The player's choices

/// Returns whom the player backs in the bout. Without another choice, this is the wrestler whom the player backed in
/// the round before, if that one has won.
eVexholdPlayerChoice VexholdProgressionData::GetChoice(int node) const
{
    const eVexholdPlayerChoice chosen = m_playerChoices[static_cast<size_t>(node)];
    if (chosen != NotSelected || GetNodePhase(node) == QuarterFinals || CurrentPhase() < GetNodePhase(node))
        return chosen;
    const auto isRight = [&](int slot) {
        const int before = Feeder(node, slot);
        const eVexholdPlayerChoice backed = GetChoice(before);
        return backed != NotSelected && backed == GetNodeWinner(before).Winner;
    };
    const bool first = isRight(0), second = isRight(1);
    return first && second ? CanSelect : first ? Character1 : second ? Character2 : NotSelected;
}

bool VexholdProgressionData::BacksAnybodyIn(eVexholdPhases phase) const
{
    for (int node = 0; node < nodes; ++node)
        if (GetNodePhase(node) == phase && GetChoice(node) != NotSelected) return true;
    return false;
}

bool VexholdProgressionData::IsPlayers() const
{
    const eVexholdPhases phase = CurrentPhase();
    if (!m_event.bIsSelected) return false;
    if (phase == Results) return !IsPhaseAnnounced();
    return phase == Selection || justFought >= 0 || !AreRoundsFinalBefore(phase) || BacksAnybodyIn(phase);
}

bool VexholdProgressionData::GetUserNeedsToTakeAction() const
{
    if (m_event.Status() != QV_LeagueStatus::Started) return false;
    const eVexholdPhases phase = CurrentPhase();
    if (phase == Selection) return !BacksAnybodyIn(QuarterFinals);
    for (int node = 0; node < nodes; ++node)
        // the player has fought in this round already
        if (GetNodePhase(node) == phase && GetNodeStatus(node) != eStatus::UNLOCKED) return false;
    return BacksAnybodyIn(phase);
}

bool VexholdProgressionData::WaitsForChoice(int node) const
{
    const eVexholdPhases phase = CurrentPhase(), round = GetNodePhase(node);
    const eVexholdPlayerChoice choice = GetChoice(node);
    return (phase == Selection && round == QuarterFinals && choice == NotSelected) ||
           (phase == round && choice == CanSelect);
}

bool VexholdProgressionData::Choose(int node, eVexholdPlayerChoice choice)
{
    const eVexholdPhases phase = CurrentPhase();
    const bool isPick = phase == Selection && GetNodePhase(node) == QuarterFinals;
    const bool isOpen = phase == GetNodePhase(node) && GetNodeStatus(node) == eStatus::UNLOCKED &&
                        m_retryCountPerNode[static_cast<size_t>(node)] == 0;
    if (!isPick && !(isOpen && AreRoundsFinalBefore(phase) && GetChoice(node) == CanSelect)) return false;
    if (!m_event.bIsSelected) {
        const EventManager& events = EventManager::Current();
        if (!EventManager::Current().SelectEvent(events.GetEventWRTLeagueID(m_event.league->id))) return false;
    }
    const bool isFirst = std::exchange(m_playerChoices[static_cast<size_t>(node)], choice) == NotSelected;
    PlayerSaveData::MarkDirty(eSave::EXISTING_EVENT_DATA);
    if (isFirst) Reports::Record("VHPlayerSelection", {{"cage", *this}, {"node", node}});
    return true;
}

bool VexholdProgressionData::GetNodePlayable(int node) const
{
    const eVexholdPlayerChoice choice = GetChoice(node);
    return CurrentPhase() == GetNodePhase(node) && (choice == Character1 || choice == Character2) &&
           GetNodeStatus(node) != eStatus::COMPLETED && AreRoundsFinalBefore(GetNodePhase(node));
}

int VexholdProgressionData::GetRetriesLeftForPhase() const
{
    const eVexholdPhases phase = CurrentPhase();
    if (phase == Selection || phase == Results) return 0;
    int left = GetMaxRetryCount();
    for (int node = 0; node < nodes; ++node)
        if (GetNodePhase(node) == phase) left -= m_retryCountPerNode[static_cast<size_t>(node)];
    return std::max(left, 0);
}

bool VexholdProgressionData::IsRetryAvailable(int node) const
{
    return GetNodePlayable(node) && GetRetriesLeftForPhase() > 0 &&
           m_retryCountPerNode[static_cast<size_t>(node)] < retriesPerNode;
}

eFightAttemptState VexholdProgressionData::GetAttempt(int node, int attempt) const
{
    using enum eFightAttemptState;
    const eStatus status = GetNodeStatus(node);
    const int fought = status == eStatus::UNLOCKED ? 0 : m_retryCountPerNode[static_cast<size_t>(node)] + 1;
    if (attempt < fought) return status == eStatus::COMPLETED && attempt == fought - 1 ? Won : Lost;
    // Each attempt after the first is a retry. This is how many retries the player would need from now on to come to
    // this attempt.
    const int retries = attempt - std::max(fought, 1) + 1;
    if (!GetNodePlayable(node) || retries > GetRetriesLeftForPhase()) return UnAvailable;
    return attempt == fought ? Current : isAvailable;
}

bool VexholdProgressionData::AnnouncePhase()
{
    if (IsPhaseAnnounced()) return false;
    m_tutorialPopupDisplayed[static_cast<size_t>(CurrentPhase()) - 1] = true;
    PlayerSaveData::MarkDirty(eSave::EXISTING_EVENT_DATA);
    if (CurrentPhase() == Results) Reports::Record("VHResultsComplete", {{"cage", *this}});
    return true;
}

bool VexholdProgressionData::EnterFight(int node)
{
    if (!GetNodePlayable(node) || IsFightButtonDisabled()) return false;
    if (GetNodeStatus(node) == eStatus::ACTIVE) {
        if (!IsRetryAvailable(node) || !PlayerData::Current().m_inventory->m_ItemsInventory.Consume(token))
            return false;
        const int used = ++m_retryCountPerNode[static_cast<size_t>(node)];
        PlayerSaveData::MarkDirty(eSave::EXISTING_EVENT_DATA | eSave::MY_PLAYER);
        Reports::Record("VHRetryToken",
                        {{"cage", *this}, {"node", node}, {"used", used}, {"most", GetMaxRetryCount()}});
    }
    m_currentNodeIndex = node;
    m_currentFightPhase = CurrentPhase();
    return true;
}

// --- Results of a fight

ModeProgression::Place VexholdProgressionData::GetPlace() const { return {.episode = 0, .node = m_currentNodeIndex}; }

VexholdScores VexholdScores::Read(const Json& said)
{
    VexholdScores scores;
    const auto read = [&](const char* name, double& field) {
        if (said.Has(name)) field = Text::ToDouble(EventReader::TextOf(said[name])).value_or(0.0);
    };
    read("QuarterFinalsWinScore", scores.QuarterFinalsWinScore);
    read("SemiFinalsWinScore", scores.SemiFinalsWinScore);
    read("FinalsWinScore", scores.FinalsWinScore);
    read("BaseMultiplier", scores.BaseMultiplier);
    read("GlobalWinMultiplier", scores.GlobalWinMultiplier);
    read("LoseMultiplier", scores.LoseMultiplier);
    read("BaseTimeValue", scores.BaseTimeValue);
    return scores;
}

double VexholdScores::Of(eVexholdPhases phase) const
{
    return phase == QuarterFinals ? QuarterFinalsWinScore : phase == SemiFinals ? SemiFinalsWinScore : FinalsWinScore;
}

/// Returns the player's points for a fight. A win brings more if the bout of the last round with the clearest result
/// was won by one of this bout's two wrestlers, whichever of them the player backs.
double VexholdProgressionData::ScoreFor(bool isWon, float fightSeconds) const
{
    // no points if the round ended before the fight
    if (CurrentPhase() != m_currentFightPhase || m_currentFightPhase == NONE) return 0.0;
    const int node = m_currentNodeIndex;
    const double base = m_scores.Of(GetNodePhase(node));
    const double lost = m_scores.LoseMultiplier;
    const bool isRetry = m_retryCountPerNode[static_cast<size_t>(node)] > 0;
    if (!isWon) return isRetry ? 0.0 : base * lost;
    int clearest = -1;
    double highest = 0.0;
    for (int before = 0; before < node; ++before) {
        const NodeWinner winner = GetNodeWinner(before);
        const double rate = std::max(winner.Char1WinRate, winner.Char2WinRate);
        if (static_cast<int>(GetNodePhase(before)) + 1 != static_cast<int>(GetNodePhase(node)) || rate <= highest)
            continue;
        clearest = before;
        highest = rate;
    }
    const bool hasBonus = clearest >= 0 && (clearest == Feeder(node, 0) || clearest == Feeder(node, 1));
    return base * (hasBonus ? m_scores.GlobalWinMultiplier : m_scores.BaseMultiplier) - (isRetry ? base * lost : 0.0) +
           m_scores.BaseTimeValue - std::floor(fightSeconds);
}

void VexholdProgressionData::Count(bool isWon)
{
    const auto node = static_cast<size_t>(m_currentNodeIndex);
    const auto mine = static_cast<size_t>(GetChoice(m_currentNodeIndex) == Character2);
    const double score = ScoreFor(isWon, GameManager::m_instance->m_fightTime);
    const size_t winner = isWon ? mine : 1 - mine;
    cameTooLate = CurrentPhase() != m_currentFightPhase;
    if (!cameTooLate && IsAlone())
        ++m_ownFights[2 * node + winner];
    else if (!cameTooLate)
        m_wins.Add(RoundOf(GetNodePhase(m_currentNodeIndex)),
                   SuperstarNumber(m_currentNodeIndex, static_cast<int>(winner)), RoundEnds());
    m_NodeStatus[node] = isWon ? eStatus::COMPLETED : eStatus::ACTIVE;
    justFought = m_currentNodeIndex;
    const double before = m_event.Score();
    if (score > 0.0 && EventManager::Current().SubmitScore(m_event, score))
        Reports::Record(
            "VHSubmitScore",
            {{"cage", *this}, {"score", score}, {"before", before}, {"isRetry", m_retryCountPerNode[node] > 0}});
    if (QV_AsyncMultiplayer::HasAccount()) Reports::Record("VHWinRate", {{"cage", *this}});
    PlayerSaveData::MarkDirty(eSave::EXISTING_EVENT_DATA | eSave::MY_PLAYER);
    Reports::Record("VHFightEnd", {{"cage", *this},
                                   {"score", score},
                                   {"isWon", isWon},
                                   {"seconds", GameManager::m_instance->m_fightTime},
                                   {"total", m_event.Score()}});
}

MatchOutcome VexholdProgressionData::HandleWin()
{
    MatchOutcome outcome;
    outcome.Add(GameManager::m_instance->m_episodeNode->m_nodeFightList.front().m_reward.m_ItemList);
    outcome.Give("REWARD_VEXHOLD");
    Count(true);
    outcome.isUrgent = true;
    return outcome;
}

MatchOutcome VexholdProgressionData::HandleLoss()
{
    Count(false);
    MatchOutcome outcome;
    outcome.isUrgent = true;
    return outcome;
}

// --- Saves

void VexholdProgressionData::Pack(PackedText& f)
{
    for (eVexholdPlayerChoice& choice : m_playerChoices) f(choice, NotSelected);
    for (eStatus& status : m_NodeStatus) f(status, eStatus::UNLOCKED);
    for (int& retries : m_retryCountPerNode) f(retries, 0);
    for (int& fights : m_ownFights) f(fights, 0);
    f(m_currentNodeIndex, 0);
    for (bool& isDisplayed : m_tutorialPopupDisplayed) f(isDisplayed, false);
    m_wins.Pack(f);
}

static constexpr const char* cageEnd = "|";
std::string VexholdProgressionData::Pack() const { return PackedText::Write(cageEnd, *this); }

bool VexholdProgressionData::Load(const std::string& text)
{
    const bool isSound = text.empty() || PackedText::Read(text, cageEnd, *this);
    m_currentNodeIndex = std::clamp(m_currentNodeIndex, 0, finalNode);
    for (eVexholdPlayerChoice& choice : m_playerChoices)
        if (choice != Character1 && choice != Character2) choice = NotSelected;
    return isSound;
}
