/*
 * Runs a fight's switches and the learned agent that they may bring in. Each change of the game's
 * state clears everything, and a fight that begins then brings its own switches. The start of the
 * fight measures the difference between the teams. From then on each frame updates the measured
 * values, tests the switches against them and lets the agent play if it has taken over. The agent
 * is made on demand, so switching to a learned type before that only records the type.
 */
#include "fight/ai/agents/MLUtility.h"

#include "engine/base/Fields.h"
#include "engine/base/Random.h"
#include "engine/data/Text.h"
#include "engine/scene/Time.h"
#include "fight/ai/TindraRandomAI.h"
#include "fight/ai/agents/QVAgent.h"
#include "fight/combat/HealthManager.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/GameplayDebugLogger.h"
#include "fight/engine/KRN.h"
#include "fight/episodes/EpisodeNode.h"
#include "fight/flow/LevelManager.h"
#include "fight/teams/TagManager.h"
#include "game/GameManager.h"
#include "game/RemoteSwitches.h"
#include "roster/CharacterDetails.h"
#include "services/logging/GameLog.h"

#include <limits>

namespace {

constexpr const char* folder = "04_AI_Configs/Agents/";

// Adds up the members' ratings; a missing team counts as 0.
float RatingOf(const Ptr<TagTeam>& team)
{
    float rating = 0.0f;
    if (team)
        for (const Ptr<CharacterDetails>& member : team->m_CharDetailsList) rating += member->m_CharRatingClassBonus;
    return rating;
}

/// Returns the network for this type of agent; null if none was trained for it, or if its inputs don't match.
std::shared_ptr<const DenseNetwork> ModelOf(eAI_Type type)
{
    const std::string path = folder + EnumText(type);
    const auto model = Resources::Load<DenseNetwork>(path);
    // This check lets the agent run the network without testing its sizes.
    if (model && model->Fits(AgentSenses::count, QVAgent::Branches)) return model;
    GameLog::Error(path + " is no network for an agent, which does nothing");
    return nullptr;
}

}

// Constructor and destructor are defined here because the header only declares QVAgent, while
// destroying the unique_ptr needs the complete type.
MLUtility::MLUtility() = default;
MLUtility::~MLUtility() = default;

void MLUtility::OnCreated()
{
    Instance = this;
    // The function looks up the instance when it is called, so it gives no lines once the object
    // is gone.
    GameplayDebugLogger::tellOfComputer = [] { return Instance ? Instance->LinesForLog() : std::string(); };
    m_listening.Add(LevelManager::OnFightStart, this, &MLUtility::FightStart);
    m_listening.Add(GameManager::OnStateChanged, this, [this](eGameState state, eGameState) {
        // This comes first for every new state, so leaving a fight also ends the agent and hands
        // the buttons back to the rules.
        ClearSwitchingValuesOnFightEnd();
        if (const NodeFight* fight = state == eGameState::GAME ? NodeFight::Current() : nullptr)
            LoadConfigFromSwitches(fight->m_mlSwitchObject);
    });
}

void MLUtility::OnDestroyed()
{
    // A later object may have taken this place already, and then it has to keep it.
    if (Instance == this) Instance = nullptr;
}

// --- A fight's switches

void MLUtility::LoadConfigFromSwitches(const MLSwitchObject& switches)
{
    // Clearing has to come before the copy, since it would wipe the new switches and the parry
    // chance.
    ClearSwitchingValuesOnFightEnd();
    m_mlSwitchObject = switches;
    parryPercentage = switches.parryPercentage;
}

void MLUtility::ClearSwitchingValuesOnFightEnd()
{
    SetAIMode(eAI_Type::TindraRandomAI);
    m_mlSwitchObject = {};
    m_variables = {};
    ratingDiffTriggered = false;
    parryPercentage = 0.0f;
    m_QVAgent.reset();
}

void MLUtility::FightStart()
{
    // The time counts from here. The reset has to come before the rating difference is stored, as
    // it would set that to 0 again.
    m_variables = {};
    // Only the size of the difference counts, not which team is stronger: 300 against 450 gives
    // 150, and so does the reverse.
    m_variables.ratingDifference =
        std::abs(RatingOf(TagManager::Current().m_playerTagTeam) - RatingOf(TagManager::Current().m_opponentTagTeam));
}

// "<0>a<5>b" is split into "0>a" and "5>b", which gives a for 0 and b for 5. Entries without a
// number or without text are skipped, and of two entries with the same number the first one stays.
std::map<int, std::string> MLUtility::ProcessMLSwitchData(const std::string& data)
{
    std::map<int, std::string> table;
    for (const std::string& entry : Text::SplitWithoutEmpty(data, "<")) {
        const std::vector<std::string> parts = Text::Split(entry, ">");
        const std::optional<int> wins = Text::ToInt(parts[0]);
        if (parts.size() > 1 && wins && !parts[1].empty()) table.try_emplace(*wins, parts[1]);
    }
    return table;
}

std::string MLUtility::GetConfigForCurrentWinStreak(const std::map<int, std::string>& table, int winStreak)
{
    // Finds the first entry that asks for more wins; the one before it applies. With entries for 0
    // and 5, a streak of 3 gets the one for 0, and a streak of 5 the one for 5.
    const auto next = table.upper_bound(winStreak);
    return next == table.begin() ? "" : std::prev(next)->second;
}

// --- During the fight

void MLUtility::OnFrame()
{
    const LevelManager* level = LevelManager::_instance.Get();
    if (!level || !level->m_fightStarted || level->m_fightEnded || level->m_fightQuit) return;
    // The values are updated before the switches are tested, and the agent comes last, so a switch
    // takes effect in the frame in which its condition comes true.
    TriggerSwitchVariables(Time::Delta());
    if (RemoteSwitches::Get().IsMLAgentsEnabled) TriggerMLSwitches();
    // The agent stays in existence when a switch gives the buttons back to the rules, so its mere
    // presence doesn't mean that it plays.
    if (QVAgent* agent = Agent(); agent && HasMLTakenOver()) agent->Update(Time::Delta());
}

void MLUtility::TriggerSwitchVariables(float seconds)
{
    m_variables.fightTime += seconds;
    const ControlsScript* fighter = KRN::GetControlsScript(side);
    // Without a fighter or its health, the last known percentage stays.
    if (fighter && fighter->m_healthManager)
        m_variables.aiHealthPercentage = fighter->m_healthManager->FactorHealth() * 100.0f;
}

bool MLUtility::IsTriggerReached(const SwitchObject& one) const
{
    const auto value = static_cast<float>(one.Value);
    switch (one.SelectTrigger) {
    case eMLTrigger::Start:
        // Once a switch for the rating difference has taken effect, a start switch no longer can.
        // If both come true in the same frame, the rating switch thus wins over the start switch
        // in either order.
        return !ratingDiffTriggered;
    case eMLTrigger::AI_HealthPercentage:
        // The bounds are exclusive: at a value of 30, health of exactly 30 percent isn't low
        // enough yet.
        return m_variables.aiHealthPercentage < value;
    case eMLTrigger::Time:
        return m_variables.fightTime > value;
    case eMLTrigger::RatingDifference:
        return m_variables.ratingDifference > value;
    default:
        return false;
    }
}

/// Decides whether the rules or a learned agent play for the computer. Each switch names one of them, and takes effect
/// when its condition comes true. If several switches do so in one frame, the last one decides.
void MLUtility::TriggerMLSwitches()
{
    for (SwitchObject& one : m_mlSwitchObject.SwitchList) {
        if (!IsTriggerReached(one)) continue;
        // Has to be noted before the next line overwrites the trigger.
        ratingDiffTriggered |= one.SelectTrigger == eMLTrigger::RatingDifference;
        // Marks the switch as used, since MAX is never reached. Otherwise it would take effect in
        // each frame and override the others. Only this object's copy changes, so loading the
        // fight's switches again restores it.
        one.SelectTrigger = eMLTrigger::MAX;
        SetAIMode(one.SelectAI);
    }
}

void MLUtility::SetAIMode(eAI_Type type)
{
    m_type = type;
    if (TindraRandomAI* rules = TindraRandomAI::Of(side)) rules->DecisionsTakenOverByML = HasMLTakenOver();
    // An agent that exists already gets the network of the new type and isn't made anew.
    if (m_QVAgent && HasMLTakenOver()) m_QVAgent->model = ModelOf(type);
}

/// Lines for the fight's log: the type of opponent that the fight begins with, and the agent's pause between buttons.
std::string MLUtility::LinesForLog()
{
    const std::vector<SwitchObject>& switches = m_mlSwitchObject.SwitchList;
    return Text::Format("AI Type: {0}\nML Delay: {1}\n",
                        switches.empty() ? eAI_Type::TindraRandomAI : switches.front().SelectAI,
                        m_QVAgent ? m_QVAgent->rewardSO->inputBufferDuration : 0.0f);
}

/// Returns the learned agent, which is made when it first takes over from the rules in a fight; null before that.
QVAgent* MLUtility::Agent()
{
    TindraRandomAI* rules = TindraRandomAI::Of(side);
    if (m_QVAgent || !rules || !HasMLTakenOver()) return m_QVAgent.get();
    // The seed comes from the general random numbers; the agent draws its own from it.
    m_QVAgent =
        std::make_unique<QVAgent>(*rules, static_cast<uint64_t>(Random::Range(0, std::numeric_limits<int>::max())));
    // Loaded here because there was no agent to receive a network when the type was set.
    m_QVAgent->model = ModelOf(m_type);
    m_QVAgent->antiSpamMinimum = m_mlSwitchObject.antiSpamMinTime;
    m_QVAgent->antiSpamMaximum = m_mlSwitchObject.antiSpamMaxTime;
    // Without a file of rewards for this type, the agent keeps those it was made with.
    if (const auto rewards = Resources::Load<RewardSO>(std::string(folder) + "Rewards" + EnumText(m_type)))
        m_QVAgent->rewardSO = rewards;
    return m_QVAgent.get();
}

// nothing is saved with a fight, since this object outlives every fight
void MLUtility::Describe(Fields& f) { SKIPPED(f, *this); }
