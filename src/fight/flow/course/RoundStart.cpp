// From the end of the intros to the bell: the count-down, and who may act from then on.
#include "core/audio/AudioManager.h"
#include "determinism/run/DeterminismMode.h"
#include "determinism/services/Det.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/Loop.h"
#include "engine/scene/StepRoutine.h"
#include "engine/scene/Time.h"
#include "fight/abilities/AbilityOrder.h"
#include "fight/camera/IntroFlight.h"
#include "fight/combat/EnergySystem.h"
#include "fight/combat/HealthManager.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/GlobalInfo.h"
#include "fight/engine/KRN.h"
#include "fight/episodes/EpisodeData.h"
#include "fight/episodes/EpisodeNode.h"
#include "fight/episodes/FightBase.h"
#include "fight/events/ArenaEvents.h"
#include "fight/flow/FightPause.h"
#include "fight/flow/LevelManager.h"
#include "fight/flow/ModeProgression.h"
#include "fight/flow/TrainingFightSetup.h"
#include "fight/flow/TutorialManager.h"
#include "fight/hands/IComputerOpponent.h"
#include "fight/moves/frames/ModifierObject.h"
#include "fight/presentation/ArenaManager.h"
#include "fight/presentation/ModifierManager.h"
#include "fight/teams/TagManager.h"
#include "fight/teams/TagPlayer.h"
#include "game/GameManager.h"
#include "roster/CharacterDetails.h"
#include "ui/framework/UIManager.h"

#include <utility>

namespace {

constexpr const char* countDownKey = "DelayedRoundBegins";
constexpr float settleSeconds = 0.2f; // time for the loaded arena to settle
constexpr float introSeconds = 0.35f, longIntroSeconds = 2.0f;
constexpr float beforeCountSeconds = 0.35f;
constexpr float countSeconds = 0.65f;
constexpr int countFrom = 3;

bool IsSeen() { return !DeterminismMode::IsResimulating(); }

/// Whether the match has a special opening: for a title, a cage, or a show.
bool IsSpecialMatch()
{
    const GameManager* game = GameManager::m_instance;
    const FightBase* fight = GameManager::CurrentFight();
    const Ptr<TagTeam>& opponents = TagManager::Current().m_opponentTagTeam;
    const Ptr<CharacterDetails> first = opponents ? opponents->GetPlayerDetails(0) : nullptr;
    return (fight && (FightBase::GetFightTitle(fight->m_fightType) || fight->m_matchType == eMatchType::ELIMINATION ||
                      fight->m_matchType == eMatchType::EVENT_B)) ||
           (first && first->m_StatOverride != eOpponentOverride::NONE) ||
           (game && game->m_currentEpisode && game->m_currentEpisode->IsSpecialShow());
}

const char* FlightIn()
{
    const FightBase* fight = GameManager::CurrentFight();
    if (fight && fight->m_matchType == eMatchType::EVENT_B) return "ArenaIntroCageTop";
    return IsSpecialMatch() ? "ArenaIntroTitle" : "ArenaIntro";
}

struct CountDownRoutine : StepRoutine
{
    Ref<LevelManager> level;
    int count = 0;

    float Shown(float seconds) const { return level->m_isInHurry ? 0.0f : seconds; }
    Wait Step() override
    {
        ROUTINE_BEGIN;
        ROUTINE_WAIT_UNTIL(level->IsArenaReady());
        ROUTINE_WAIT(Seconds(settleSeconds));
        level->PlayIntro();
        ROUTINE_WAIT(Seconds(Shown(IsSpecialMatch() ? longIntroSeconds : introSeconds)));
        level->StartRound();
        ROUTINE_WAIT(Seconds(Shown(beforeCountSeconds)));
        for (count = countFrom; count > 0; --count) {
            ArenaEvents::OnSetBigScreenCountEvent(count);
            ROUTINE_WAIT(Seconds(Shown(countSeconds)));
        }
        level->CountDownEnds();
        ROUTINE_END;
    }
    void Describe(Fields& f) override
    {
        StepRoutine::Describe(f);
        MEMBERS(f, level, count);
    }
};

/// Whether the drill opens with something to watch. The drill's own code decides when that is over.
bool BeginsByWatching()
{
    const ScenarioDef* drill = TrainingFightSetup::ActiveScenario();
    return drill && !drill->objectives.empty() && drill->objectives.front().blockPlayerInput;
}

void FillEnergy(EnergySystem* energy, bool isPlayer)
{
    if (!energy) return;
    energy->m_isPlayer = isPlayer;
    energy->AssignEnergySystemMax();
    energy->Fight321Complete = true;
}

/// Adapts the fighters' abilities to the match's place on the map, to the node's enhancements, and to synergies.
void InitGameplayStats()
{
    const GameManager* game = GameManager::m_instance;
    const EpisodeNode* node = game->m_episodeNode.get();
    const ModeProgression::Place place =
        ModeProgression::current ? ModeProgression::current->GetPlace() : ModeProgression::Place();
    TagManager::Current().InitGameplayStats(GameManager::Mode(), place.difficulty, place.node,
                                            node ? node->Enhancements() : std::vector<EnhancementData>());
}

void StartAbilities()
{
    ControlsScript* first = KRN::p1ControlsScript.Get();
    ControlsScript* second = KRN::p2ControlsScript.Get();
    if (!BeginsBefore(*first->m_CharacterDetailsRef, *second->m_CharacterDetailsRef)) std::swap(first, second);
    for (ControlsScript* fighter : {first, second}) fighter->checkAbilityStart(true, false);
}

}

/// The match's cage; NONE if it has none.
static eModifierTypes Cage()
{
    const GameManager* game = GameManager::m_instance;
    const FightBase* fight = GameManager::CurrentFight();
    if (!fight) return eModifierTypes::NONE;
    if (fight->m_matchType == eMatchType::EVENT_B) return eModifierTypes::Cage_Top;
    const TagManager& teams = TagManager::Current();
    const bool isCaged = fight->m_matchType == eMatchType::CAGE ||
                         (game->m_currentEpisode && game->m_currentEpisode->m_arenaType == EpisodeData::cageArena &&
                          (fight->m_matchType == eMatchType::STANDARD || fight->m_matchType == eMatchType::NoDQ));
    if (!isCaged) return eModifierTypes::NONE;
    const bool areBothMixed =
        teams.m_playerTagTeam->HasFemaleCharacters() && teams.m_opponentTagTeam->HasFemaleCharacters();
    return areBothMixed ? eModifierTypes::Cage_StarPanels : eModifierTypes::Cage_Star;
}

void LevelManager::SetModifiersAtStart()
{
    const FightBase* fight = GameManager::CurrentFight();
    const bool hasPrize = fight && FightBase::GetFightLadder(fight->m_matchType);
    for (const eModifierTypes type : {Cage(), hasPrize ? eModifierTypes::Ladder_Prize : eModifierTypes::NONE})
        if (type != eModifierTypes::NONE && m_modifierManager)
            m_modifierManager->SetModifier({.m_type = type}, {.m_state = eModifierState::ENABLE},
                                           *KRN::p1ControlsScript);
}

void LevelManager::OnRoundBegins()
{
    m_isInHurry = m_fightStarted = false;
    SetModifiersAtStart();
    if (m_introFlight) m_introFlight->Await(FlightIn());
    if (IsSeen()) AudioManager::Instance().PlayMusicInit(false);
    const Ptr<CountDownRoutine> routine = KRN::Objects().Make<CountDownRoutine>();
    routine->level = this;
    Det::StopCoroutine(this, countDownKey);
    Det::StartCoroutine(this, routine, countDownKey);
}

void LevelManager::PlayIntro()
{
    if (m_introFlight) m_introFlight->Begin();
    if (m_arenaManager) m_arenaManager->PlayModifierIntro();
}

void LevelManager::StartRound()
{
    const TagManager& teams = TagManager::Current();
    for (const Ptr<TagTeam>& team : {teams.m_playerTagTeam, teams.m_opponentTagTeam})
        for (const Ptr<TagPlayer>& member : team->m_playerList)
            if (HealthManager* health = member->HealthMgr()) health->RoundStart();
    ArenaEvents::OnSetSPMomentEvent(false, eRarity::NONE, eCardTier::NONE);
}

void LevelManager::CountDownEnds()
{
    const Action begin{this, &LevelManager::FightBegins};
    if (!Det::Scheduler().TryDeferToFightLiveFrame("LevelManager.FightBegins", begin)) begin();
}

/// Says the opening line once the bell is quiet enough.
static Routine SayStart(bool isWithoutRules)
{
    constexpr float strikesSeconds = 0.5f;
    co_await Seconds(strikesSeconds);
    AudioManager::Instance().PlayVO(isWithoutRules ? "Match Start No DQ" : "Match Start");
}

/// Lets the match wait if the player left the app while the game was loading, or between two rounds.
static Routine WaitForPlayer(LevelManager& match)
{
    co_await NextFrame();
    match.OnPause(Loop::IsPaused());
    match.OnFocus(Loop::HasFocus());
}

void LevelManager::FightBegins()
{
    DeterminismMode::SetFightIsLive(true);
    m_fightStarted = true;
    if (m_introFlight) m_introFlight->End();
    if (IsSeen()) {
        ArenaEvents::OnAnimateModifierEvent("BriefcaseIdle");
        UIManager::OnGameUITransitionEvent(UIManager::GameState::FIGHT);
        ArenaEvents::OnSetBigScreenTextEvent(Texts::Get("k_BEGIN"), Color(), 0.0f, countSeconds);
        const FightBase* fight = GameManager::CurrentFight();
        AudioManager::Instance().PlayAudio(eAudioSource::ENVIRONMENT, "Bell");
        AdaptMusic(KRN::timer);
        StartRoutine(SayStart(fight && fight->m_matchType == eMatchType::NoDQ));
        CheckIsInIdle(); // the fighters have been idle since their intros
        StartRoutine(WaitForPlayer(*this));
    }
    for (int player : {1, 2})
        if (IComputerOpponent* ai = IComputerOpponent::Of(player)) ai->PauseDecisions(ai->SecondsBeforeStart());
    const IComputerOpponent* opponent = IComputerOpponent::Of(2);
    Det::Scheduler().Schedule(this, "BeginToCount", {this, &LevelManager::BeginToCount},
                              opponent ? opponent->SecondsBeforeStart() : 0.0f);
    FillEnergy(m_playerEnergySystem.Get(), true);
    FillEnergy(m_opponentEnergySystem.Get(), false);
    // in the rounds after a draw, the abilities are adapted already
    if (KRN::config->currentRound <= 1) InitGameplayStats();
    StartAbilities();
}

bool LevelManager::HasLetPlayersBegin() const { return m_fightStarted && (m_fightBeganAt || !BeginsByWatching()); }

void LevelManager::BeginToCount()
{
    if (!IsSeen() || !KRN::gameRunning) return; // stops if the player has left right after the bell
    if (KRN::config->currentRound <= 1) StartRoutine(WatchNetwork());
    ReportStart();
}

void LevelManager::ReportStart()
{
    m_fightBeganAt = Time::Now();
    if (ModeProgression::current && !m_isForShow) ModeProgression::current->HandleStart();
    OnFightStart();
}

void LevelManager::PauseInGame() const
{
    const UIManager::GameState state = UIManager::GetStateGame();
    const bool isDrillOver =
        GameManager::Mode() == eGameMode::TRAINING && TrainingFightSetup::drill && TrainingFightSetup::drill->IsOver();
    const bool isHeldByLesson = TutorialManager::TutorialActive() && KRN::isPaused(); // the lesson shows a message
    if (GameManager::m_state != eGameState::GAME || isDrillOver || isHeldByLesson ||
        (state != UIManager::GameState::FIGHT && state != UIManager::GameState::EVENT))
        return;
    FightPause::Begin();
}
