// Controls one fighter in the ring: turns input into moves, moves into motion and hits, and hits into reactions. Sits
// on the fighter's root object. One class, whose sources are sorted by subject, as its operations are below.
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
#include "fight/kinds/eQTEType.h"
#include "fight/kinds/eReversalResult.h"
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
    /// Life points that a fighter keeps while the pin has not decided.
    static constexpr float MINIMUM_HEALTH = 2.0f;
    static constexpr float atOnce = 100.0f; // a speed of turning
    static constexpr float footingHeight = 0.009f;
    static constexpr float spokenStunSeconds = 1.0f; // a shorter one passes in silence

    /// A special begins.
    [[clang::no_destroy]] static inline constinit Event<Ptr<MoveInfo>, ControlsScript*> OnSpecialMove;
    /// The player's fighter has brought one to its end; whether he had turned the opponent's round.
    [[clang::no_destroy]] static inline constinit Event<const CharacterDetails&, eCardTier, bool> OnSpecialDone;

    // --- Who he is

    int playerNum = 0; // 1 or 2
    int TagTeamIndex = 0;
    Ref<SceneObject> character; // the model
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
    std::vector<Ref<ProjectileMoveScript>> projectiles; // that he has let fly

    Ref<SceneObject> opponent;
    Ref<ControlsScript> opControlsScript;
    std::shared_ptr<KRNCharacterInfo> opInfo;
    Ref<PhysicsScript> opPhysicsScript;
    Ref<HitBoxesScript> opHitBoxesScript;

    // --- How he stands

    int m_mirror = 0;               // -1 faces right, 1 faces left; 0 before he has taken a side
    float standardYRotation = 0.0f; // degrees that the model faces
    PossibleStates currentState = PossibleStates::Stand;
    SubStates currentSubState = SubStates::Resting;
    BasicMoveReference currentBasicMove = BasicMoveReference::Idle;
    bool applyRootMotion = false; // of the basic move, as below
    bool isBlockMove = false;
    bool m_isInIdle = false;
    bool m_isOnArenaEdge = false;
    bool ignoreCollisionMass = false; // fighters don't push each other apart
    float normalizedDistance = 0.0f;  // to the opponent, of the longest that there is
    float normalizedJumpArc = 0.0f;
    float horizontalForce = 0.0f;
    float afkTimer = 0.0f; // seconds of standing still
    PullIn activePullIn;
    bool isPulledIn = false;
    OrderedWalk walk;

    // --- Blocking and being hit; times in seconds

    bool isBlocking = false;
    float blockSeconds = 0.0f;   // since it began
    bool potentialBlock = false; // he'd block a hit now
    bool blockStunned = false;
    float potentialParry = 0.0f;
    float stunTime = 0.0f;
    float gotBlockedStunTime = 0.0f; // his attack was blocked
    float comboEndStunTime = 0.0f;
    int comboEndStunFrames = 8;
    int blockedStunFrames = 15;
    int blockedStunFrames_AI = 30;
    int initBlockStunFrames = 20;
    int initBlockStunFrames_AI = 40;
    bool m_isInPhysicalStun = false;
    bool m_isInStunAnim = false; // and shows it
    float m_fPhysicalStunTimer = 0.0f;
    int m_sigStunWaitGeneration = 0; // the newest of the stuns that wait for the opponent's reaction
    bool didNoHealthStun = false;
    float m_lastStunInvokeTime = 0.0f;
    Ptr<Hit> currentHit;
    std::string currentHitAnimation;
    float hitStunDeceleration = 0.0f;
    StandUpOptions standUpOverride = StandUpOptions::None;
    // At rest: getting up in the air, as jumps are, and a blow that leaves him dead.
    bool isAirRecovering = false;
    AirRecoveryType airRecoveryType = AirRecoveryType::AllowMoves;
    bool isDead = false;
    bool m_hitWasBlocked = false; // his last one
    bool firstHit = false;        // the fight's first was his
    int comboHits = 0;            // At rest: series that alerts tell of
    float comboCount = 0.0f;      // hits in a row
    float powerStatsActionCount = 0.0f;
    int powerStatsActionCountLimit = 5;
    float hitStreakTimeOut = 0.0f;
    float hitStreakPercent = 10.0f;
    Shaking shaking;

    // --- His move and his cards

    Ptr<MoveInfo> currentMove;
    Ptr<MoveInfo> storedMove;    // begins as soon as it may
    float storedMoveTime = 0.0f; // seconds that it still waits
    bool didMoveHit = false;
    bool isCinematic = false;
    bool isReplaying = false; // his moves are seen again behind the results
    Ptr<Card> m_currentCard;
    Ptr<Card> m_lastCard;
    Ptr<Card> m_currentReplayCard;
    bool m_ChargeStarted = false; // and is held: he strikes when he lets go
    bool m_shouldScaleAtMoveStart = false;
    bool isIdleMoveCoroutineRunning = false; // out of breath: he can't do anything

    // --- The course of specials, reversals and pins

    bool m_forceMode = false; // the decision counts, not the buttons
    eReversalResult m_reversalResult = eReversalResult::NONE;
    eReversalResult m_qteResult = eReversalResult::NONE;
    eQTEType m_qteType = eQTEType::NONE;
    Ptr<Card> m_reverseResultCard; // turns the opponent's special round
    bool isInSpecialMoveFlow = false;
    bool bHasReversed = false;
    int m_iContReversalCount = 0;
    bool hasTurnedLast = false; // the opponent's last special that came to its end
    bool bHasSubmission = false;
    bool m_isForcePin = false;
    bool m_canGameEnd = false;
    PinChances pins;

    // --- Abilities that wait

    HeldTriggers held; // for the special to be over
    bool abilityTimeInterval = false;
    float abilityTimeIntervalTracker = 0.0f;

    // --- The course of the match

    bool isSetUp = false; // his health and energy, once he has met his opponent
    bool introPlayed = false;
    bool outroPlayed = false;
    int roundsWon = 0;
    float timeSinceLevelLoad = 0.0f; // at the fight's start
    RoundCounts inRound;
    std::vector<eMoveType> moveTrackList;
    std::vector<eCharacterAbility> abilityTrackList;
    eMyButton lastPerformedButton = eMyButton::NONE; // of his last special
    Ptr<GameplayQVA> m_GameplayQVA;

    // --- His camera

    Ref<CameraScript> cameraScript;
    CameraRig rig;

    // --- Set-up (ControlsScript.cpp)

    void OnCreated() override;
    void OnDestroyed() override;
    void OnLateFrame() override;
    /// Takes his side of the ring. The team calls it once he has his model.
    void MyStart();
    void InitHealthManager(); // for those who wait outside
    void SetEnergySystemValues();
    void SetTagTeamIndex(int index);

    // --- Questions

    int mirror() const { return m_mirror; }
    void SetMirror(int side);
    /// The card that the fighter plays; in a replay, the recorded one.
    Ptr<Card> GetCurrentCard() const;
    bool isInSpecialMode() const;
    bool IsActive() const; // in the ring
    /// How far the opponent is, in percent of the longest distance that there is.
    int DistancePercent() const;
    QuickCharacterController* m_myCharacterController() const;
    /// Absent without a place in a team.
    Ptr<MoveMapBase> GetMyMoveMap() const;
    /// The energy of his side; null outside a match.
    EnergySystem* MyEnergySystem() const;
    void SetHitStreakDamagePercent(float percent);
    float GetCurrentRoundTime() const; // seconds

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

    // --- What happens on a move's frames (MoveFrames.cpp)

    void CancelCustomDash();
    void ToggleHeadLook(bool flag);
    void AddGauge(float gaugeGain);
    void PausePlayAnimation(bool pause, float animSpeed = 0.0f);

    // --- Its hits (HitTests.cpp)

    void CheckHits(MoveInfo& move, bool isSubmission);
    void CheckBlockDodgeCollisions(MoveInfo& move);

    // --- Being hit. The frames are those that the attacker's move still lasts, the places those of the contact: the
    // striking box, the struck one and the middle (HitReaction.cpp, BlockReaction.cpp)

    void GetHit(Ptr<Hit> hit, int remainingFrames, std::span<const Vec3> location);
    /// Until the one place of his body is where the other one is now.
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

    /// A hit that doesn't kill leaves him a point of life.
    void DamageMe(float damage, bool doesntKill, Ptr<Hit> hit);
    void DamageMeBlocking(float damage, Ptr<Hit> hit) { TakeDamage(damage, hit, true); }
    void SetStunState(float stunSeconds);
    /// The stun lasts that long from now on, however long it was to last before.
    void StayStunned(float seconds);
    void SetStunStateStunAnim(float stunSeconds);
    void ResetStunAnim();
    void ResetStun();
    bool IsInPhysicalStun_Anim() const { return m_isInPhysicalStun && m_isInStunAnim; }
    void SetStunAfterDelay(float stunSeconds);
    /// The newest request wins.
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
    void SetReverseResultCard(Ptr<Card> card) { m_reverseResultCard = card; }
    Ptr<Card> GetReverseResultCard() const { return m_reverseResultCard; }
    static bool IsT2TAttack(const MoveInfo& move);
    bool IsInCharge() const;

    // --- Pins, and the abilities at a fight's start (Pins.cpp, PinAbilities.cpp, AbilityStarts.cpp)

    void setPinVariables();
    /// An ability draws whether the opponent may be pinned now.
    bool isPinChanceActive() const;
    /// A special may end in a pin: he is weak, as the abilities of both have it.
    bool CanBePinned() const;
    /// The next pin beats him, and whoever pins him needn't do anything for it.
    bool IsNearlyOut() const;
    /// The fighter has no health left, but gets free of the next pin unless the other player presses at the third
    /// count.
    bool HasLastChance() const;
    bool IsPinned() const;
    void SetPinAbilityVariables(eAbilityCategoryType category);
    void ResetPinAbilityVariables(eAbilityCategoryType category);
    void checkAbilityStart(bool fromStart, bool fromOpp);
    /// For player 2, a while later.
    void SayPinInit();
    void SayPinInitLate();

    // --- Energy and looks (Presentation.cpp)

    void ConsumeEnergy(Ptr<Card> card, bool isReversal);
    void ShowDamageBarQTE();
    bool IsInTagTransitionTandemSuccess(const MoveInfo& move) const;
    /// He has pinned whom he struck with his partner, who comes in once that one has got up.
    bool AwaitsPartner(const MoveInfo& move) const;
    void PlayIntroAnimationWithDelay();
    void SetSkinnedMeshRenderer(bool isVisible);
    void SetHighCharacterScale();
    void SetUnitCharacterScale();

    // --- Forced moves, cards and what is remembered of them (Cards.cpp)

    /// What both sides have pressed counts no more.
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
    /// Stuns, and the hits in a row with all that they would have started. Health stays as it is.
    void ForgetFighting();
    void EndFightWithVictory(bool isOutroChained);
    void SetMoveToOutro(bool isOutroChained);

    // --- Abilities at a move's end, and automatic tags (MoveEndTriggers.cpp, AutoTag.cpp)

    /// This fighter has won: nothing that happens in the ring changes it any more.
    void DecideFight();
    bool HasDecidedFight() const;
    /// The kind of the fighter's last special that has succeeded; MAX for none.
    eMoveType LastSpecial() const;
    void CheckForAbilityTriggersAtMoveEnd();
    bool CurrentMoveContainsActiveChainForPin() const;
    bool IsInTagTransitionTandemInit1(const MoveInfo& move, const Ptr<Card>& card) const;
    void ResetMirrorsOnAnimEnd();
    void CheckForAutoTagAbilityTrigger();
    void AutoTag();

    // --- Abilities that follow his moves (MoveAbilities.cpp)

    /// The fighter has done it: his abilities hear of it, and then the opponent's.
    void TriggerAbilities(eAbilityTriggerType done) const;
    /// A special of that kind has succeeded.
    void CountRepeatedMove(eMoveType move);
    void CheckRepeatMoveTrigger();
    /// An ability of the opponent may leave him out of breath for some seconds.
    void PlayIdleMove();
    void EndIdleMove();

    // --- The camera in a move (MoveCamera.cpp)

    void HandleCameraMovement(MoveInfo& move);
    void ReleaseCam();

    // --- For whoever winds the fight on and back (Rewinding.cpp)

    /// Destroys rigs that the fighter no longer uses and gives their number. The camera is lifted out of them first.
    int DeterminismDestroyOrphanedRig(const CameraRig& before, bool& cameraRescued);
    /// The end of a fixed step, which is the end of the frame where no run counts steps.
    virtual void DeterminismEndOfStep();
    /// The fighter's part of the frame's hash, names beginning with the prefix.
    virtual void DeterminismWriteState(FightStateWriter& writer, const std::string& prefix) const;

    void Describe(Fields& f) override;

private:
    void TakeDamage(float damage, Ptr<Hit> hit, bool isBlocking);
};
