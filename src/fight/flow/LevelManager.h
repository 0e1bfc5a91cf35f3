// Leads a match from its first frame to its result: the arena, the count-down, partners who change places, the end, and
// its consequences. Sits on the fight scene's object "LevelManagers". The class's sources are sorted by subject, as its
// operations are below.
#pragma once

#include "core/helpers/eScene.h"
#include "engine/base/Connections.h"
#include "engine/scene/Component.h"
#include "fight/kinds/eCardTier.h"

#include <optional>

class ArenaManager;
class ControlsScript;
class EnergySystem;
class EpisodeNode;
class IntroFlight;
class KRNCharacterInfo;
class ModeProgression;
class ModifierManager;
class PanelPopupOk;
class SpecialGuestController;
class Team;

class LevelManager : public Component
{
public:
    static inline Ref<LevelManager> _instance; // the level manager of the loaded fight scene
    [[clang::no_destroy]] static inline constinit Event<> OnWrestlerWentIdle;
    /// Raised when the bell has rung and the computer opponent may act.
    [[clang::no_destroy]] static inline constinit Event<> OnFightStart;
    /// Raised with the match's duration in seconds, and whether player 1 has won. Not raised for drills, nor for
    /// matches between two devices.
    [[clang::no_destroy]] static inline constinit Event<double, bool> OnMatchEnded;
    /// Raised when somebody has won a match between two devices, with whether this device's player is the winner. Such
    /// matches count for the player's tasks, and for nothing else.
    [[clang::no_destroy]] static inline constinit Event<bool> OnSharedMatchEnded;

    // --- Of the scene

    Ref<EnergySystem> m_playerEnergySystem;
    Ref<EnergySystem> m_opponentEnergySystem;
    Ref<ModifierManager> m_modifierManager;
    Ref<SpecialGuestController> m_guestController;
    Ref<IntroFlight> m_introFlight;
    // the fight's arena, which LoadArena replaces by that of the episode, if there is one; MAX: no arena around the
    // fight
    eScene m_currentArena = eScene::MAX;
    bool m_isForShow = false; // the computer fights itself for spectators, and the result doesn't count

    // --- How far the match is

    Ref<ArenaManager> m_arenaManager; // the loaded arena; null in a match without one
    bool m_isGameLoaded = false;      // the arena is complete
    bool m_isInHurry = false;         // the player wants to skip everything that comes before the bell
    bool m_fightStarted = false;      // the bell has rung
    bool m_fightEnded = false;
    bool m_fightQuit = false; // the player has left the fight
    bool playerWon = false;
    bool TransitionToOutro = false; // the match goes over to the winner's outro, and abilities have no effect any more

    float lastSubmissionLoopPlayTime = 0.0f; // seconds until the commentators may speak of a hold again
    // seconds until the commentators may speak of quick exchanges of strikes again; rewound with the fight
    float lastToeToToePlayTime = 0.0f;
    int m_reversalCount = 1; // number of the next reversal in a row, which decides its cost

    // --- Its frames and steps (LevelManager.cpp)

    /// The factor on the cost of the next reversal.
    float GetReversalCostMultiplier(eCardTier tier) const;
    /// Counts down the commentators' pauses in each fixed step of a run. In an ordinary fight, that happens once a
    /// frame.
    void DeterminismFixedTick();
    void OnCreated() override;
    void OnFrame() override;
    void OnPause(bool isPaused) override;
    void OnFocus(bool hasFocus) override;
    void OnDestroyed() override;
    void Describe(Fields& f) override;

    // --- From the loaded scene to the bell (MatchStart.cpp, RoundStart.cpp)

    /// Makes the fighters and begins with their intros. Returns to the menu if they can't be made.
    Routine AttemptStartGame();
    /// Loads the arena. Called when everything else in the fight's scene is ready.
    void LoadArena();
    /// Called by the arena when it is loaded.
    void SetArenaManager(ArenaManager& arena);
    bool IsArenaReady() const;
    /// Plays the arena's intro.
    void PlayIntro();
    void StartRound();
    /// Sets up the props that belong to the match, such as its cage or its prize.
    void SetModifiersAtStart();
    void CountDownEnds();
    /// Lets both fighters act from now on.
    void FightBegins();
    /// Whether the bell has rung and the players may act. If a drill begins with something to watch, they may act only
    /// after BeginToCount.
    bool HasLetPlayersBegin() const;
    /// Called when the computer opponent's pause after the bell is over. From here on, the match's seconds and the
    /// player's tasks are counted.
    void BeginToCount();
    /// Begins to count the match's seconds, and tells tasks and the mode's map that the match has begun.
    void ReportStart();
    void PauseInGame() const;

    // --- The end (RoundEnd.cpp, FightEnd.cpp)

    /// Notes the winner at once, so that leaving, giving up or closing the game can't change the result any more.
    void OnDecided(int winner);
    bool IsDecided() const { return m_winner > 0; }
    void OnRoundEnds(const KRNCharacterInfo* winner, const KRNCharacterInfo* loser);
    void AcceptResult(const KRNCharacterInfo* winner);
    /// Whether the player has won in the way that the node asks for.
    static bool CheckIfHasDoneMove(const EpisodeNode& node);
    double GetFightSeconds() const; // Seconds since both fighters may act, without pauses; 0 before.

    // --- The commentators' lines about the match (Commentary.cpp)

    void CheckIsInIdle();

    // --- The stages of a tag (TagTransitions.cpp)

    // Begins a tag with a special, which the opponent may reverse.
    void NewTagOutInit1Start(ControlsScript& fighter);
    void NewTagOutInit1Cancelled(ControlsScript& fighter, bool isByHit);
    void NewTagOutInit2Start(ControlsScript& fighter);
    void NewTagReversed(ControlsScript& fighter);
    void NewTagTagOutStart(ControlsScript& fighter);
    void NewTagOutKill3v3(ControlsScript& fighter);
    // Begins a tag in a team of two: the fighter goes to the corner.
    void StartTagOut(ControlsScript& fighter);
    void KillingTagOut(ControlsScript& fighter);
    void StartTagIn(ControlsScript& fighter);
    void KillingTagIn(ControlsScript& fighter);

private:
    void OnRoundBegins();
    Routine TryLoadArena();
    void GiveUp(const std::string& reason) const;

    Routine EndMatch(const KRNCharacterInfo* winner, const KRNCharacterInfo* loser);
    // Handles a lost network, for matches that need one (NetworkInMatch.cpp).
    Routine WatchNetwork();
    Routine WaitForNetwork();
    Routine AskForNetwork();
    void PlayEndOfMatch(bool hasWon);
    void WinMusic();
    void LeaveMatch();
    // Saves how much health each fighter of the player's team still has (Wounds.cpp). With `sparesWinners`, beaten
    // members keep a little health if the team has won.
    void SavePlayerHealth(Team& team, bool sparesWinners) const;
    static void SaveOpponentHealth(ModeProgression& mode);

    void AdaptMusic(float secondsLeft) const;
    void SetCommentaryforLackOfAction();
    void SayEndOfMatch(const KRNCharacterInfo* winner) const;

    void CountDown(float seconds);

    int m_winner = 0;      // the winner of the match: player 1 or 2; 0 until the match is decided
    bool m_isOver = false; // whether the last round has ended
    bool m_isResultTaken = false;
    // when the match's seconds began to be counted (see BeginToCount), by the game's clock; absent before
    std::optional<double> m_fightBeganAt;
    Ref<PanelPopupOk> networkErrorPopup;
    Connections m_listening;
};
