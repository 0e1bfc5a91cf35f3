// The hub of the running fight: the fighters, the round's clock, delayed actions, and the fight's events. All members
// are static, since there is only one fight at a time. The component itself drives the fight's steps; its object
// belongs to the fight scene.
#pragma once

#include "engine/base/Action.h"
#include "engine/base/Event.h"
#include "engine/scene/Component.h"
#include "fight/engine/options/AIOptions.h"
#include "fight/flow/Decisions.h"
#include "fight/hands/Hands.h"

#include <array>
#include <functional>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <vector>

class AudioClip;
class AudioSource;
class CameraScript;
class CharacterDetails;
class ControlsScript;
class GlobalInfo;
class HitBox;
class InputReferences;
class KRNCharacterInfo;
class KRNController;
class LevelManager;
class MoveInfo;
class StageOptions;

struct DelayedAction
{
    Action action;
    int steps = 0; // steps of the fight until the action runs

    void Describe(Fields& f);
};

enum class KRNGameMode : int
{
    None,
    StoryMode,
    VersusMode,
    TrainingRoom,
    NetworkGame
};

/// All data that the class KRN below holds for one fight. It is in one place, so that nothing outlasts the fight.
struct KRNFight
{
    Ref<LevelManager> MyLevelManager;
    Ref<CameraScript> cameraScript;
    Ref<SceneObject> gameEngine; // the object "Game", the parent of the fighters
    Ref<KRNController> p1Controller;
    Ref<KRNController> p2Controller;
    Ref<ControlsScript> p1ControlsScript; // player 1's fighter who is in the ring
    Ref<ControlsScript> p2ControlsScript;
    Ref<AudioSource> musicAudioSource;
    Ref<AudioSource> soundsAudioSource;
    KRNGameMode gameMode = KRNGameMode::None;
    bool gameRunning = false; // from the first round to the end of the match
    /// Whether this is a match between two persons on two devices; stays true if the link breaks.
    bool isBetweenDevices = false;
    /// Whether this device's player has won, as both devices know; absent until the match is decided.
    std::optional<bool> LocalMpForceLocalPlayerWon;
    /// Set in a fight that another device computes and this one only shows: moves a fighter in place of the fighter's
    /// own step.
    std::function<void(ControlsScript& fighter)> puppeteer;

    // These values are rewound with the fight.
    float timer = 0.0f; // seconds left in the round
    int intTimer = 0;
    bool pauseTimer = false;
    bool newRoundCasted = false;
    std::vector<DelayedAction> delayedSynchronizedActions;
    bool freeCamera = false;
    bool freezePhysics = false;

    std::array<Hands, 2> hands{Hands(1), Hands(2)};
    Decisions::Log decisions;
};

class KRN : public Component
{
public:
    using GameMode = KRNGameMode;

    // --- Events

    using Player = const KRNCharacterInfo*;
    [[clang::no_destroy]] static inline constinit Event<float, Player> OnLifePointsChange;
    [[clang::no_destroy]] static inline constinit Event<int> OnRoundBegins;
    /// Raised with a short text, and the player that it is about; null: both.
    [[clang::no_destroy]] static inline constinit Event<const std::string&, Player> OnNewAlert;
    [[clang::no_destroy]] static inline constinit Event<const HitBox*, Ptr<MoveInfo>, Player> OnHit;
    [[clang::no_destroy]] static inline constinit Event<const HitBox*, Ptr<MoveInfo>, Player> OnBlock;
    [[clang::no_destroy]] static inline constinit Event<const HitBox*, Ptr<MoveInfo>, Player> OnParry;
    [[clang::no_destroy]] static inline constinit Event<Ptr<MoveInfo>, Player> OnMove;
    [[clang::no_destroy]] static inline constinit Event<Player, Player, const StageOptions*> OnGameBegin;
    /// Raised with the winner and the loser, as is OnRoundEnds below. Handlers must connect again for the next fight.
    [[clang::no_destroy]] static inline constinit Event<Player, Player> OnGameEnds;
    /// Raised once the win of player 1 or 2 is final. The fight plays on until OnRoundEnds.
    [[clang::no_destroy]] static inline constinit Event<int> OnDecided;
    [[clang::no_destroy]] static inline constinit Event<Player, Player> OnRoundEnds;
    [[clang::no_destroy]] static inline constinit Event<bool> OnGamePaused;
    // Raised in each whole second of the round, with the seconds that are left.
    [[clang::no_destroy]] static inline constinit Event<float> OnTimer;
    [[clang::no_destroy]] static inline constinit Event<> OnTimeOver;
    [[clang::no_destroy]] static inline constinit Event<std::span<const Ptr<InputReferences>>, int> OnInput;

    // --- The running fight

    static inline KRNFight fight;
    static inline Ref<LevelManager>& MyLevelManager = fight.MyLevelManager;
    static inline Ref<CameraScript>& cameraScript = fight.cameraScript;
    static inline Ref<SceneObject>& gameEngine = fight.gameEngine;
    static inline Ref<KRNController>& p1Controller = fight.p1Controller;
    static inline Ref<KRNController>& p2Controller = fight.p2Controller;
    static inline Ref<ControlsScript>& p1ControlsScript = fight.p1ControlsScript;
    static inline Ref<ControlsScript>& p2ControlsScript = fight.p2ControlsScript;
    static inline Ref<AudioSource>& musicAudioSource = fight.musicAudioSource;
    static inline Ref<AudioSource>& soundsAudioSource = fight.soundsAudioSource;
    static inline GameMode& gameMode = fight.gameMode;
    static inline bool& gameRunning = fight.gameRunning;
    static inline float& timer = fight.timer;
    static inline int& intTimer = fight.intTimer;
    static inline bool& pauseTimer = fight.pauseTimer;
    static inline bool& newRoundCasted = fight.newRoundCasted;
    static inline std::vector<DelayedAction>& delayedSynchronizedActions = fight.delayedSynchronizedActions;
    static inline bool& freeCamera = fight.freeCamera;
    static inline bool& freezePhysics = fight.freezePhysics;

    static inline std::shared_ptr<GlobalInfo> config;
    /// The player of this device's person: 2 for the person who has joined a match between two devices.
    static inline int localPlayer = 1;
    static bool IsLocal(int player) { return player == localPlayer; }
    /// Whether a person plays this side. Player 1 always is one, even if the computer helps; player 2 is one in a match
    /// between two devices.
    static bool IsPerson(int player);
    /// Returns the fighter of this device's player who is in the ring; null if there is no fight.
    static ControlsScript* GetLocalFighter() { return GetControlsScript(localPlayer); }
    /// A function that delays a round until it returns true. Without one, rounds begin at once.
    static inline std::function<bool()> RoundStartGate;
    /// Whether a round may end now. A function that returns false must raise OnRoundEnds itself, once the end is
    /// certain.
    static inline std::function<bool(Player winner, Player loser)> RoundEndGate;

    /// The heap for a fight's objects: playing moves, cards, routines. It is cleared when the next fight is set up.
    static Heap& Objects();

    // --- Questions

    /// Returns the controller of player 1 or 2; null if there is none. The functions below take the same numbers.
    static KRNController* GetController(int player);
    static ControlsScript* GetControlsScript(int player);
    /// The fighter who has won the match and celebrates; null before that.
    static ControlsScript* GetWinner();
    static std::shared_ptr<KRNCharacterInfo> GetPlayer(int player);
    static Player GetPlayer1();
    static Player GetPlayer2();
    static void SetCPU(int player, bool isCpu);
    static bool GetCPU(int player);
    static bool IsControllerReady();
    static bool isPaused();
    static bool IsInCinematicMode();
    static bool IsInSpecial();

    /// Seconds that this number of a move's frames lasts.
    static float SecondsOf(int frames);

    // --- The fighters

    static void SetCurrentCharacters();
    static void SetCurrentCharacterConfigs();
    static void SetReady();

    // --- Raising events

    static void SetLifePoints(float newValue, Player player) { OnLifePointsChange(newValue, player); }
    static void FireAlert(const std::string& message, Player player) { OnNewAlert(message, player); }
    static void FireHit(const HitBox* struck, Ptr<MoveInfo> move, Player player) { OnHit(struck, move, player); }
    static void FireBlock(const HitBox* struck, Ptr<MoveInfo> move, Player player) { OnBlock(struck, move, player); }
    static void FireParry(const HitBox* struck, Ptr<MoveInfo> move, Player player) { OnParry(struck, move, player); }
    static void FireMove(Ptr<MoveInfo> move, Player player) { OnMove(move, player); }
    static void FireTimeOver() { OnTimeOver(); }
    static void CastInput(std::span<const Ptr<InputReferences>> inputs, int player) { OnInput(inputs, player); }
    /// Marks the match as running and raises OnGameBegin. Does neither if nothing listens to that event.
    static void FireGameBegins();
    static void FireGameEnds(Player winner, Player loser);
    /// Raises OnDecided, as soon as the win can't be rewound any more. Called in the step that decides the match.
    static void FireDecided(int winner);
    static void FireRoundEnds(Player winner, Player loser)
    {
        if (!RoundEndGate || RoundEndGate(winner, loser)) OnRoundEnds(winner, loser);
    }

    // --- Delayed actions: run by the hub's steps, and saved with the fight

    static void DelaySynchronizedAction(const Action& action, float seconds);
    static void DelaySynchronizedSteps(const Action& action, int steps);
    /// Changes the time until a delayed action runs. False if the action isn't waiting.
    static bool FindAndUpdateDelaySynchronizedAction(const Action& action, float seconds);

    // --- The round's clock, and pauses

    static void SetTimer(float seconds);
    static void ResetTimer();
    static void PlayTimer() { pauseTimer = false; }
    static void PauseTimer() { pauseTimer = true; }
    /// Whether the match has ended because the time ran out. A pin continues beyond the time.
    static bool HasEndedOnTime() { return timer <= 0.0f && pauseTimer; }
    static void PauseGame(bool pause);

    // --- Set-up, rounds and the end (KRNSetUp.cpp)

    void OnStarted() override;
    void OnDestroyed() override;
    /// Makes the fighters of both teams, which take steps from then on. False if that fails, which is logged.
    [[nodiscard]] static bool _StartGame();
    /// A fighter's body and moves, with the model in the scene; null if the record or the model is missing.
    static std::shared_ptr<KRNCharacterInfo> LoadCharacter(const CharacterDetails& character, bool isPlayer);
    /// Begins the round if both intros are over. Once that has happened, further calls have no effect.
    static void CastNewRound();
    static void ResetRoundCast() { newRoundCasted = false; }
    static void StartFight();
    static void EndGame();

    // --- Sounds, stored settings, difficulty, language (KRNSettings.cpp)

    static void InitializeAudioSystem();
    static bool IsPlayingMusic();
    static void PlayMusic();
    static void StopMusic();
    static void SetMusic(bool on);
    static void SetMusicVolume(float volume);
    static void SetSoundFX(bool on);
    static void SetSoundFXVolume(float volume);
    static float GetSoundFXVolume();
    /// Plays one of the sounds at random. Steps that run again after a rewind are silent.
    static void PlaySound(const std::vector<std::shared_ptr<AudioClip>>& sounds);
    static void PlaySound(const std::shared_ptr<AudioClip>& sound) { PlaySound(sound, GetSoundFXVolume()); }
    static void PlaySound(const std::shared_ptr<AudioClip>& sound, float volume);
    static void StopSounds();
    static void SetAIDifficulty(AIDifficultyLevel level);
    static void SetLanguage();

    // --- Steps

    /// Runs one step of the fight. Rewinding code calls it as often as needed.
    void DeterminismRunFixedStep();
    void OnFixedStep() override { DeterminismRunFixedStep(); }
    void OnFrame() override;

    static void DescribeStatics(Fields& f);

    std::shared_ptr<GlobalInfo> KRN_Config; // the settings of all fights, which come with the fight's scene
    void Describe(Fields& f) override;
};
