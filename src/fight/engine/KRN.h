// The hub of the running fight: who fights, the round's clock, what is delayed, and what is told to whom. All static;
// there is one fight at a time. The component itself drives the fight's steps; its object stands in the fight scene.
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
    int steps = 0; // of the hub, still to wait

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

/// All that the hub holds for one fight. It lies in one place, so that nothing of it can outlast the fight.
struct KRNFight
{
    Ref<LevelManager> MyLevelManager;
    Ref<CameraScript> cameraScript;
    Ref<SceneObject> gameEngine; // "Game": the fighters stand below it
    Ref<KRNController> p1Controller;
    Ref<KRNController> p2Controller;
    Ref<ControlsScript> p1ControlsScript; // in the ring
    Ref<ControlsScript> p2ControlsScript;
    Ref<AudioSource> musicAudioSource;
    Ref<AudioSource> soundsAudioSource;
    KRNGameMode gameMode = KRNGameMode::None;
    bool gameRunning = false; // from the first round to the end of the match
    /// Another person fights on the other side, each at his own device, whatever has become of the link since.
    bool isBetweenDevices = false;
    /// Whether the person at this one has won, as both know; absent as long as nobody has.
    std::optional<bool> LocalMpForceLocalPlayerWon;
    /// Moves a fighter in place of his own step: of a fight that is only shown here.
    std::function<void(ControlsScript& fighter)> puppeteer;

    // Rewound with the fight.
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

    // --- What happens

    using Player = const KRNCharacterInfo*;
    [[clang::no_destroy]] static inline constinit Event<float, Player> OnLifePointsChange;
    [[clang::no_destroy]] static inline constinit Event<int> OnRoundBegins;
    /// A short text, and whom it is about; null: both.
    [[clang::no_destroy]] static inline constinit Event<const std::string&, Player> OnNewAlert;
    [[clang::no_destroy]] static inline constinit Event<const HitBox*, Ptr<MoveInfo>, Player> OnHit;
    [[clang::no_destroy]] static inline constinit Event<const HitBox*, Ptr<MoveInfo>, Player> OnBlock;
    [[clang::no_destroy]] static inline constinit Event<const HitBox*, Ptr<MoveInfo>, Player> OnParry;
    [[clang::no_destroy]] static inline constinit Event<Ptr<MoveInfo>, Player> OnMove;
    [[clang::no_destroy]] static inline constinit Event<Player, Player, const StageOptions*> OnGameBegin;
    /// Winner and loser, as below. Who wants to hear of the next fight's end joins again.
    [[clang::no_destroy]] static inline constinit Event<Player, Player> OnGameEnds;
    /// Player 1 or 2 has won, and nothing can change it any more. Both still play it out, up to OnRoundEnds.
    [[clang::no_destroy]] static inline constinit Event<int> OnDecided;
    [[clang::no_destroy]] static inline constinit Event<Player, Player> OnRoundEnds;
    [[clang::no_destroy]] static inline constinit Event<bool> OnGamePaused;
    [[clang::no_destroy]] static inline constinit Event<float> OnTimer; // each whole second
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
    /// The player whose person sits at this device: 2 for whoever has joined a match between two devices.
    static inline int localPlayer = 1;
    static bool IsLocal(int player) { return player == localPlayer; }
    /// Player 1 is one, also where the computer helps him; player 2 is one in a match between two devices.
    static bool IsPerson(int player);
    /// Null while nobody fights.
    static ControlsScript* GetLocalFighter() { return GetControlsScript(localPlayer); }
    /// Holds a round back until something else is ready. No gate: open.
    static inline std::function<bool()> RoundStartGate;
    /// Whether a round may end now. A gate that says no tells the end itself, once it is certain, by OnRoundEnds.
    static inline std::function<bool(Player winner, Player loser)> RoundEndGate;

    /// For what a fight makes: moves that play, cards, routines. They go when the next fight is set up.
    static Heap& Objects();

    // --- Questions

    /// Null when there is no such player, 1 or 2; and so on below.
    static KRNController* GetController(int player);
    static ControlsScript* GetControlsScript(int player);
    static std::shared_ptr<KRNCharacterInfo> GetPlayer(int player);
    static Player GetPlayer1();
    static Player GetPlayer2();
    static void SetCPU(int player, bool isCpu);
    static bool GetCPU(int player);
    static bool IsControllerReady();
    static bool isPaused();
    static bool IsInCinematicMode();
    static bool IsInSpecial();

    /// How long so many frames of a move last.
    static float SecondsOf(int frames);

    // --- Who fights

    static void SetCurrentCharacters();
    static void SetCurrentCharacterConfigs();
    static void SetReady();

    // --- What is told

    static void SetLifePoints(float newValue, Player player) { OnLifePointsChange(newValue, player); }
    static void FireAlert(const std::string& message, Player player) { OnNewAlert(message, player); }
    static void FireHit(const HitBox* struck, Ptr<MoveInfo> move, Player player) { OnHit(struck, move, player); }
    static void FireBlock(const HitBox* struck, Ptr<MoveInfo> move, Player player) { OnBlock(struck, move, player); }
    static void FireParry(const HitBox* struck, Ptr<MoveInfo> move, Player player) { OnParry(struck, move, player); }
    static void FireMove(Ptr<MoveInfo> move, Player player) { OnMove(move, player); }
    static void FireTimeOver() { OnTimeOver(); }
    static void CastInput(std::span<const Ptr<InputReferences>> inputs, int player) { OnInput(inputs, player); }
    /// The match runs from here on, if somebody listens.
    static void FireGameBegins();
    static void FireGameEnds(Player winner, Player loser);
    /// In the step that decides the match.
    static void FireDecided(int winner);
    static void FireRoundEnds(Player winner, Player loser)
    {
        if (!RoundEndGate || RoundEndGate(winner, loser)) OnRoundEnds(winner, loser);
    }

    // --- What is delayed: run by the hub's steps, and saved with the fight

    static void DelaySynchronizedAction(const Action& action, float seconds);
    static void DelaySynchronizedSteps(const Action& action, int steps);
    /// False where no such action waits.
    static bool FindAndUpdateDelaySynchronizedAction(const Action& action, float seconds);

    // --- The round's clock, and pauses

    static void SetTimer(float seconds);
    static void ResetTimer();
    static void PlayTimer() { pauseTimer = false; }
    static void PauseTimer() { pauseTimer = true; }
    /// Whether the clock has ended the match. It goes on while somebody is pinned.
    static bool HasEndedOnTime() { return timer <= 0.0f && pauseTimer; }
    static void PauseGame(bool pause);

    // --- Set-up, rounds and the end (KRNSetUp.cpp)

    void OnStarted() override;
    void OnDestroyed() override;
    /// Makes both teams' fighters, who step from then on. False where that fails, which is logged.
    [[nodiscard]] static bool _StartGame();
    /// A fighter's body and moves, with his model standing in the scene; null when there is no such record or model.
    static std::shared_ptr<KRNCharacterInfo> LoadCharacter(const CharacterDetails& character, bool isPlayer);
    /// Once both intros are over. Only the first call of a round counts.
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
    /// Any of them. Nothing is heard of steps that run again.
    static void PlaySound(const std::vector<std::shared_ptr<AudioClip>>& sounds);
    static void PlaySound(const std::shared_ptr<AudioClip>& sound) { PlaySound(sound, GetSoundFXVolume()); }
    static void PlaySound(const std::shared_ptr<AudioClip>& sound, float volume);
    static void StopSounds();
    static void SetAIDifficulty(AIDifficultyLevel level);
    static void SetLanguage();

    // --- Steps

    /// One step of the fight. Whoever winds the fight on calls it as often as he needs.
    void DeterminismRunFixedStep();
    void OnFixedStep() override { DeterminismRunFixedStep(); }
    void OnFrame() override;

    static void DescribeStatics(Fields& f);

    std::shared_ptr<GlobalInfo> KRN_Config; // of the scene
    void Describe(Fields& f) override;
};
