// Controls one fighter in the ring: turns input into moves, moves into motion and hits, and hits into reactions. Sits
// on the fighter's root object. The class's sources are sorted by subject, as its operations are below.
#pragma once

#include "engine/base/Event.h"
#include "engine/base/Heap.h"
#include "engine/scene/Component.h"
#include "fight/controller/FighterState.h"
#include "fight/kinds/AirRecoveryType.h"
#include "fight/kinds/BasicMoveReference.h"
#include "fight/kinds/CombatStances.h"
#include "fight/kinds/PossibleStates.h"
#include "fight/kinds/StandUpOptions.h"
#include "fight/kinds/SubStates.h"
#include "fight/kinds/eCardTier.h"
#include "fight/kinds/eMoveType.h"
#include "fight/kinds/eMyButton.h"
#include "fight/kinds/hits/HitStrengh.h"
#include "fight/kinds/hits/HitType.h"
#include "fight/moves/frames/PullIn.h"
#include "roster/abilities/eAbilityCategoryType.h"
#include "roster/kinds/eAbilityTriggerType.h"
#include "roster/kinds/eCharacterAbility.h"

#include <span>
#include <string>
#include <vector>

class AbstractInputController;
class BasicMoveInfo;
class CallBackManager;
class CameraScript;
class Card;
class CharacterDetails;
class CustomEventParam;
class EnergySystem;
class FightStateWriter;
class GameplayQVA;
class HeadLookScript;
class HealthManager;
class Hit;
class HitBoxesScript;
class KRNCharacterInfo;
class MoveInfo;
class MoveMapBase;
class MoveSetScript;
class ParticlesTrigger;
class PhysicsScript;
class ProjectileMoveScript;
class QuickCharacterController;
class SkinnedMesh;
class TagPlayer;
struct AbilityVFX;

class ControlsScript : public Component
{
public:
    /// Health that a fighter keeps until the pin has been decided.
    static constexpr float MINIMUM_HEALTH = 2.0f;
    static constexpr float atOnce = 100.0f; // a speed of turning that is so high that the fighter turns at once
    static constexpr float footingHeight = 0.009f;
    static constexpr float spokenStunSeconds = 1.0f; // commentators don't mention shorter stuns

    /// Raised when a special begins.
    [[clang::no_destroy]] static inline constinit Event<Ptr<MoveInfo>, ControlsScript*> OnSpecialMove;
    /// Raised when the fighter of this device's player has completed a special or a charge. The last value tells
    /// whether it was a reversal.
    [[clang::no_destroy]] static inline constinit Event<const CharacterDetails&, eCardTier, bool> OnSpecialDone;

    // --- The fighter

    int playerNum = 0; // number of the fighter's player: 1 or 2
    int TagTeamIndex = 0;
    Ref<SceneObject> character; // the fighter's model
    std::shared_ptr<KRNCharacterInfo> myInfo;
    Ptr<CharacterDetails> m_CharacterDetailsRef;
    Ptr<TagPlayer> m_myTagPlayer;
    Ref<PhysicsScript> myPhysicsScript;
    Ref<MoveSetScript> myMoveSetScript;
    Ref<HitBoxesScript> myHitBoxesScript;
    Ref<HealthManager> m_healthManager;
    Ref<HeadLookScript> headLookScript;
    Ref<CallBackManager> m_callBackMgr;
    std::vector<Ref<SkinnedMesh>> m_skinnedMeshes;
    std::vector<Ref<ParticlesTrigger>> particlesTriggers;
    std::vector<Ref<ProjectileMoveScript>> projectiles; // projectiles that the fighter has thrown

    Ref<SceneObject> opponent;
    Ref<ControlsScript> opControlsScript;
    std::shared_ptr<KRNCharacterInfo> opInfo;
    Ref<PhysicsScript> opPhysicsScript;
    Ref<HitBoxesScript> opHitBoxesScript;

    // --- Place and posture

    int m_mirror = 0;               // -1: faces right, 1: faces left, 0: hasn't taken a side yet
    float standardYRotation = 0.0f; // direction of the fighter's model in degrees
    PossibleStates currentState = PossibleStates::Stand;
    SubStates currentSubState = SubStates::Resting;
    BasicMoveReference currentBasicMove = BasicMoveReference::Idle;
    bool applyRootMotion = false; // whether the basic move's clip moves the fighter
    bool isBlockMove = false;
    bool m_isInIdle = false;
    bool m_isOnArenaEdge = false;
    bool ignoreCollisionMass = false; // fighters don't push each other apart
    float normalizedDistance = 0.0f;  // distance to the opponent, as a part of the longest possible distance
    float normalizedJumpArc = 0.0f;
    float horizontalForce = 0.0f;
    float afkTimer = 0.0f; // seconds of standing still
    PullIn activePullIn;
    bool isPulledIn = false;
    OrderedWalk walk;

    // --- Blocking and being hit; times in seconds

    bool isBlocking = false;
    float blockSeconds = 0.0f;   // seconds since the block began
    bool potentialBlock = false; // the fighter would block a hit now
    float potentialParry = 0.0f;
    StunState stun;
    Ptr<Hit> currentHit;
    std::string currentHitAnimation;
    float hitStunDeceleration = 0.0f;
    StandUpOptions standUpOverride = StandUpOptions::None;
    // At rest: the next three values are for fighters who recover in the air, and for fighters whom a blow kills. No
    // fighter jumps or dies yet.
    bool isAirRecovering = false;
    AirRecoveryType airRecoveryType = AirRecoveryType::AllowMoves;
    bool isDead = false;
    bool m_hitWasBlocked = false; // whether the fighter has blocked the opponent's last hit
    bool firstHit = false;        // whether the fighter has made the first hit of the fight
    HitStreak streak;
    Shaking shaking;

    // --- Move and cards

    Ptr<MoveInfo> currentMove;
    Ptr<MoveInfo> storedMove;    // a move that begins as soon as possible
    float storedMoveTime = 0.0f; // seconds that the stored move still waits
    bool didMoveHit = false;
    bool isCinematic = false;
    bool isReplaying = false; // the fighter shows recorded moves again, behind the results
    Ptr<Card> m_currentCard;
    Ptr<Card> m_lastCard;
    Ptr<Card> m_currentReplayCard;
    bool m_ChargeStarted = false; // a charge has begun and is held; the fighter strikes when it is released
    bool m_shouldScaleAtMoveStart = false;
    bool isIdleMoveCoroutineRunning = false; // an ability has left the fighter out of breath, and so unable to act

    // --- Specials, reversals and pins

    SpecialCourse special;
    PinChances pins;

    // --- Waiting abilities

    HeldTriggers held; // triggers of abilities, held back until the special is over
    bool abilityTimeInterval = false;
    float abilityTimeIntervalTracker = 0.0f;

    // --- The course of the match

    bool isSetUp = false; // health and energy are set up, once the fighter has met the opponent
    bool introPlayed = false;
    bool outroPlayed = false;
    int roundsWon = 0;
    float timeSinceLevelLoad = 0.0f; // time of the fight's clock when the fight began
    RoundCounts inRound;
    std::vector<eMoveType> moveTrackList;
    std::vector<eCharacterAbility> abilityTrackList;
    eMyButton lastPerformedButton = eMyButton::NONE; // identifies the card of the fighter's last special
    Ptr<GameplayQVA> m_GameplayQVA;

    // --- The camera

    Ref<CameraScript> cameraScript;
    CameraRig rig;

    // --- Set-up (ControlsScript.cpp)

    void OnCreated() override;
    void OnDestroyed() override;
    void OnLateFrame() override;
    /// Places the fighter on its side of the ring. The team calls it once the fighter has a model.
    void MyStart();
    void InitHealthManager(); // called early for partners who wait outside the ring
    void SetEnergySystemValues();
    void SetTagTeamIndex(int index);

    // --- Questions

    int mirror() const { return m_mirror; }
    void SetMirror(int side);
    /// The card that the fighter plays; in a replay, the recorded one.
    Ptr<Card> GetCurrentCard() const;
    bool isInSpecialMode() const;
    bool IsActive() const; // Whether the fighter is in the ring.
    /// The distance to the opponent, in percent of the longest possible distance.
    int DistancePercent() const;
    QuickCharacterController* m_myCharacterController() const;
    /// Returns the cards and moves that the fighter's buttons stand for; null if the fighter belongs to no team.
    Ptr<MoveMapBase> GetMyMoveMap() const;
    /// The energy of the fighter's side; null outside a match.
    EnergySystem* MyEnergySystem() const;
    // At rest: nothing begins a streak of hits yet; the game only ends streaks
    void SetHitStreakDamagePercent(float percent);
    float GetCurrentRoundTime() const; // seconds since the fight began

    // --- Facing the opponent (Facing.cpp)

    void testCharacterRotation(float rotationSpeed, bool forceMirror = false);
    void fixCharacterRotation();
    void validateRotation();
    void ForceMirror(bool toggle);

    // --- One step (FixedStep.cpp)

    virtual void DoFixedUpdate();
    void PlayMyIdleMove();
    void EndRound();

    // --- Input and the waiting move (MoveInput.cpp)

    void translateInputs(AbstractInputController& controller);
    void resolveMove();
    void CastMove(Ptr<MoveInfo> move, bool overrideCurrentMove = false, bool forceGrounded = false);

    // --- The beginning of a move (MoveStart.cpp)

    void SetMove(Ptr<MoveInfo> move);
    void OnMoveUsed(Ptr<Card> card, bool isCardAssign);
    bool IsTagTransitionCard(const Ptr<Card>& card) const;
    bool IsInSpecialMoveStart() const;

    // --- A move's frames and its end (MoveRead.cpp)

    void ReadMove(Ptr<MoveInfo> move);
    void KillCurrentMove(bool stopAFX);

    // --- The frames of a move (MoveFrames.cpp)

    void CancelCustomDash();
    void ToggleHeadLook(bool flag);
    void AddGauge(float gaugeGain);
    void PausePlayAnimation(bool pause, float animSpeed = 0.0f);

    // --- Its hits (HitTests.cpp)

    void CheckHits(MoveInfo& move, bool isSubmission);
    void CheckBlockDodgeCollisions(MoveInfo& move);

    // --- Being hit. `remainingFrames` are the frames that the attacker's move still lasts; `location` has the places
    // of the contact: the striking box, the struck one and the middle (HitReaction.cpp, BlockReaction.cpp)

    void GetHit(Ptr<Hit> hit, int remainingFrames, std::span<const Vec3> location);
    /// Pulls the fighter until the point of the body that is at `from` has reached `to`.
    void StartPullIn(const PullIn& pull, Vec3 from, Vec3 to);
    float GetHitAnimationSpeed(HitStrengh hitStrength) const;
    float GetHitFreezingTime(HitStrengh hitStrength) const;
    void HitPause(float animSpeed = 0.0f);
    void HitUnpause();
    void ChangeStance(CombatStances targetStance);
    void RevertStance() { ChangeStance(CombatStances::Stance1); }
    bool TestBlockStances(HitType hitType) const;
    bool TestParryStances(HitType hitType) const;
    void GetHitBlocking(Ptr<Hit> hit, int remainingFrames, std::span<const Vec3> location);
    void ForceParry();

    // --- Damage and stun (Damage.cpp)

    /// Takes health from the fighter. With `doesntKill`, at least one point is left.
    void DamageMe(float damage, bool doesntKill, Ptr<Hit> hit);
    void DamageMeBlocking(float damage, Ptr<Hit> hit) { TakeDamage(damage, hit, true); }
    void SetStunState(float stunSeconds);
    /// Changes the running stun: it ends after this time, however long it was to last before.
    void StayStunned(float seconds);
    void SetStunStateStunAnim(float stunSeconds);
    void ResetStunAnim();
    void ResetStun();
    void SetStunAfterDelay(float stunSeconds);
    /// Stuns this fighter as soon as the fighter's reaction to the opponent's move is over. A newer request replaces an
    /// older one.
    void StartStunAfterOpponentReaction(float stunSeconds);
    void StartGradualHealthChange(float healthPercentage, float seconds);
    void RefillLife();
    void RefillGauge();
    std::string GetHitAnimation(const BasicMoveInfo& hitMove, const Hit& hit) const;
    int GetFramesTilCurrentHit(Ptr<MoveInfo> move) const;
    float GetTimeTilBranch() const;

    // --- Blocking, and the end of stuns (Stun.cpp)

    void CheckBlocking(bool flag);
    void ApplyStun();
    void ApplyComboEndStun(const Hit& hit);
    void ApplyComboEndStun(Ptr<CustomEventParam> param);
    void ResetBlockStun();

    // --- The course of a special (SpecialFlow.cpp)

    void SetFlow_ON();
    void SetFlow_OFF();
    void SetFlowToReverse();
    void SetFlowToCounter();
    void SetFlowToSuccess();
    void SetFlowToLoopDamage();
    void SetFlowToLoopDelayed(float seconds);
    void SetGameToEndThroughPin();
    static bool IsT2TAttack(const MoveInfo& move);
    bool IsInCharge() const;

    // --- Pins, and the abilities at a fight's start (Pins.cpp, PinAbilities.cpp, AbilityStarts.cpp)

    void setPinVariables();
    /// Draws whether one of the fighter's abilities frees the fighter from the pin or hold of the opponent.
    bool isPinChanceActive() const;
    /// Whether a special may end in a pin: the fighter is weak enough, considering the abilities of both fighters.
    bool CanBePinned() const;
    /// Whether the next pin wins without any input of the pinning player.
    bool IsNearlyOut() const;
    /// Whether the fighter has no health left, but may still get free of the next pin. Then the third count decides: a
    /// pinned player gets free by pressing in time; a player who pins the computer's fighter must press in time to win.
    bool HasLastChance() const;
    bool IsPinned() const;
    void SetPinAbilityVariables(eAbilityCategoryType category);
    void ResetPinAbilityVariables(eAbilityCategoryType category);
    void checkAbilityStart(bool fromStart, bool fromOpp);
    /// Lets the commentators mention that this fighter begins a pin. For player 2's fighter, they do so some seconds
    /// later, if the pin still lasts.
    void SayPinInit();
    void SayPinInitLate();

    // --- Energy and looks (Presentation.cpp)

    void ConsumeEnergy(Ptr<Card> card, bool isReversal);
    void ShowDamageBarQTE();
    bool IsInTagTransitionTandemSuccess(const MoveInfo& move) const;
    /// Whether the fighter is getting up from a pin after which a partner comes in, since that partner has helped to
    /// strike the opponent. The partner comes in at the end of this move.
    bool AwaitsPartner(const MoveInfo& move) const;
    void PlayIntroAnimationWithDelay();
    void SetSkinnedMeshRenderer(bool isVisible);
    void SetHighCharacterScale();
    void SetUnitCharacterScale();

    // --- Forced moves, and the cards that were played (Cards.cpp)

    /// Forgets the inputs of both sides.
    static void ForgetInputs();
    void ForceTaunt();
    bool MustTaunt() const;
    void SetCurrentCard(Ptr<Card> card);
    void KillCurrentCard();
    Ptr<Card> GetLastCard() const { return isReplaying ? m_currentReplayCard : m_lastCard; }
    void NewMoveStart(Ptr<Card> card);
    void OnIdle();
    bool CheckConsumeNoEnergyAbility(eAbilityCategoryType category);
    void AddToMoveTracker(eMoveType move) { moveTrackList.push_back(move); }
    void AddToAbilityTracker(eCharacterAbility ability) { abilityTrackList.push_back(ability); }
    void PlayAbilityVFXAtTrigger(eAbilityTriggerType trigger, int checkAbilityOnPlayerNum);
    void PlayAbilityVFX(const AbilityVFX& effect);

    // --- Tags, rounds and the end (Rounds.cpp)

    bool IsTagAllowed() const;
    void SetOpponent(ControlsScript& opponentControls);
    void SetOpponentAfterTagComplete(ControlsScript& opponentControls);
    void CastNewRound();
    void NewRound();
    void StartNewRound();
    void ResetData(bool resetLife);
    /// Ends the fighter's stuns and series of hits, and drops everything that waited for their end. Health stays as it
    /// is.
    void ForgetFighting();
    void EndFightWithVictory(bool isOutroChained);
    void SetMoveToOutro(bool isOutroChained);

    // --- Abilities at a move's end, and automatic tags (MoveEndTriggers.cpp, AutoTag.cpp)

    /// Records that this fighter has won; later events in the ring don't change it.
    void DecideFight();
    bool HasDecidedFight() const;
    /// The kind of the fighter's last successful special; MAX if there is none.
    eMoveType LastSpecial() const;
    void CheckForAbilityTriggersAtMoveEnd();
    bool CurrentMoveContainsActiveChainForPin() const;
    bool IsInTagTransitionTandemInit1(const MoveInfo& move, const Ptr<Card>& card) const;
    void ResetMirrorsOnAnimEnd();
    void CheckForAutoTagAbilityTrigger();
    void AutoTag();

    // --- Abilities that follow the fighter's moves (MoveAbilities.cpp)

    /// Reports an action of the fighter to the fighter's own abilities, and then to the opponent's.
    void TriggerAbilities(eAbilityTriggerType done) const;
    /// Counts a successful special of that kind, for abilities that wait for repeated specials.
    void CountRepeatedMove(eMoveType move);
    void CheckRepeatMoveTrigger();
    /// Leaves the fighter out of breath for some seconds, by an ability of the opponent.
    void PlayIdleMove();
    void EndIdleMove();

    // --- The camera in a move (MoveCamera.cpp)

    void HandleCameraMovement(MoveInfo& move);
    void ReleaseCam();

    // --- For rewinding the fight (Rewinding.cpp)

    /// Destroys camera rigs (objects that carry the camera during a move) that the fighter no longer uses, and returns
    /// their number. The camera is taken out of them first.
    int DeterminismDestroyOrphanedRig(const CameraRig& before, bool& cameraRescued);
    /// Called at the end of a fixed step, or at the end of the frame if no run counts steps.
    virtual void DeterminismEndOfStep();
    /// Writes the fighter's part of the hash of a step, with names that begin with the prefix.
    virtual void DeterminismWriteState(FightStateWriter& writer, const std::string& prefix) const;

    void Describe(Fields& f) override;

private:
    void TakeDamage(float damage, Ptr<Hit> hit, bool isBlocking);
};
