// The moves of one fighter: which one an input starts, what follows it, and how it is played. Sits on the fighter's
// model, below its controller. The class's sources are sorted by subject.
#pragma once

#include "engine/anim/WrapMode.h"
#include "engine/base/Event.h"
#include "engine/scene/Component.h"
#include "fight/combat/CustomEventParam.h"
#include "fight/kinds/CombatStances.h"
#include "fight/kinds/eStandUpType.h"
#include "fight/moves/BasicMoves.h"
#include "fight/moves/ButtonSequenceRecord.h"

#include <concepts>

class AnimatorControl;
class Card;
class Clip;
class ControlsScript;
class HitBoxesScript;
class LegacyControl;
class MoveInfo;
class MoveLookUpInfo;
struct PlayerConditions;

class MoveSetScript : public Component
{
public:
    using Moves = std::vector<Ptr<MoveInfo>>;
    using Buttons = std::vector<ButtonPress>;

    Ptr<BasicMoves> basicMoves;
    Moves attackMoves;     // moves of the current stance, beginning with the longest button sequences
    int totalAirMoves = 0; // number of moves in a jump. At rest: no fighter jumps yet
    bool animationPaused = false;
    float overrideNextBlendingValue = -1.0f; // blending time of the next basic move in seconds; -1: the move's own time
    Ptr<MoveInfo> intro;
    Ptr<MoveInfo> outro;
    Ref<ControlsScript> controlsScript;
    Ref<HitBoxesScript> hitBoxesScript;
    std::vector<ButtonSequenceRecord> lastButtonPresses; // the oldest press first
    float lastTimePress = 0.0f;
    // The component that plays the fighter's clips. Of this member and the next, only one is set, depending on the
    // fighter's animation type.
    Ref<AnimatorControl> animatorControl;
    Ref<LegacyControl> legacyControl;

    // --- Construction (MoveSetScript.cpp)

    void ChangeMoveStances(CombatStances newStance);
    Ptr<MoveInfo> GetMoveByName(std::string_view name) const;
    /// Makes the copy of a move that the fighter plays; returns null for null.
    Ptr<MoveInfo> InstantiateMove(Ptr<MoveInfo> move);
    Ptr<MoveInfo> GetOutro() { return InstantiateMove(outro); }

    // --- The choice of a move (MoveChoice.cpp)

    /// The move that the pressed buttons start: a copy, or the move that the controller has stored. Null if they start
    /// nothing. With `forceExecution` the presses aren't remembered, and the current move doesn't delay the new one.
    Ptr<MoveInfo> GetMove(Buttons buttonPress, float charge, Ptr<MoveInfo> currentMove, bool inputUp,
                          bool forceExecution = false);
    Ptr<MoveInfo> TestMoveExecution(Ptr<MoveInfo> move, Ptr<MoveInfo> currentMove, const Buttons& buttonPress,
                                    bool inputUp, bool fromSequence, bool forceExecution = false);
    /// The move that follows `currentMove` by itself, without a press; null if there is none.
    Ptr<MoveInfo> GetNextMove(Ptr<MoveInfo> currentMove);
    void ClearLastButtonSequence();
    static bool ValidateMoveStances(const PlayerConditions& conditions, const ControlsScript& fighter);
    static bool ValidadeBasicMove(const PlayerConditions& conditions, const ControlsScript& fighter);
    bool hasEnoughGauge(int gaugeNeeded) const;
    static bool CompareBlockButtons(ButtonPress button);
    static bool CompareParryButtons(ButtonPress button);

    // --- Reversal windows and the flow of specials (MoveFlow.cpp)

    void OpenReversalWindow(float seconds);
    /// Shows how long the player can reverse the special. For a fight that another device computes and this one only
    /// shows, so nothing happens when the time is over.
    void ShowReversalWindow(float seconds);
    /// Whether the opponent can still reverse the current move.
    bool IsReversible();
    void ReversalResponseWindow_End();
    void SetFlowToSuccess();
    void SetFlowToReverse();
    void ExitLoopIfAllSet(Ptr<MoveInfo> move);
    void ConnectAppropriateMove();
    void ForceKillFlow();
    /// From now on only this move follows the current one, in its last frames.
    void CreateDynamicChainMove(Ptr<MoveInfo> move, int frames);
    void SetLoopChainMove(Ptr<MoveInfo> move);
    float GetDamageBarQTEDuration() const;
    Ptr<MoveInfo> GetSuccessMoveForCard(Ptr<Card> card) const;
    void ConnectSuccessMoveAfterDamageBarQTE();
    void ResetDamageBarQTEParamsOnSuccessMove();

    // --- Pins and standing up (MovePins.cpp)

    void ConnectGetUp(eStandUpType type, bool shouldOppOverride);

    // --- Handlers for events of moves (MoveEvents.cpp, or the source of their subject): see eEventNames

    void ReversalResponseWindow_Start(Ptr<CustomEventParam> param);
    void ReversalWindow_Reverse_Start(Ptr<CustomEventParam> param);
    void OnReverseEnd();
    void OnPossibleLoopBypass();
    void OnForceConnectSP(Ptr<CustomEventParam> param);
    void OnChargeLoop();
    void OnPinCheck();
    void PinDownQTE_Start();
    void CheckGameEnd();
    void OnForceGameEnd();
    void OnTriggerAbility();
    void OnTauntStart();
    void OnTauntEnd();
    void SetRendererVisibility(Ptr<CustomEventParam> param);
    void ApplyCustomStun(Ptr<CustomEventParam> param);
    void OnWeaponON(Ptr<CustomEventParam> param);
    void OnWeaponOFF(Ptr<CustomEventParam> param);
    void OnWeaponOFF_ALL();
    void OnMenuOutfitOn();
    void OnMenuOutfitOff();
    void OnCharacterFadeIn(Ptr<CustomEventParam> param);
    void OnCharacterFadeOut(Ptr<CustomEventParam> param);
    void OnCharacterOutsideRing();
    void OnCharacterInsideRing();
    void OnCharacterFlatten();
    void OnCharacterUnflatten();
    // These three change the size of the fighter's model, each over a longer time than the one before.
    void OnCharacterScale1(Ptr<CustomEventParam> param);
    void OnCharacterScale2(Ptr<CustomEventParam> param);
    void OnCharacterScale3(Ptr<CustomEventParam> param);
    void PlayCrowdSound();
    void OnForceTagTandem(Ptr<CustomEventParam> param);
    void OnTagJumbotron();
    void OnBigScreenShatter();
    void OnSlowMotionStart();
    void OnSlowMotionEnd();

    // --- Animations by the names of their clips (MoveAnimations.cpp)

    bool IsAnimationPlaying(std::string_view animationName, float weight = 0.0f) const;
    float GetAnimationLengh(std::string_view animationName) const;
    bool AnimationExists(std::string_view animationName) const;
    void PlayAnimation(std::string_view animationName, float blendingTime, float normalizedTime = 0.0f);
    /// Plays the reaction to a blow from a little after its beginning, so that the fight's short pause at the blow
    /// shows the fighter struck rather than in guard. If `replay` is false, a clip that is playing already goes on.
    void PlayStruck(Ptr<BasicMoveInfo> reaction, const std::string& clipName, bool replay);
    void SetAnimationSpeed(float speed);
    void SetAnimationSpeed(std::string_view animationName, float speed);
    void SetAnimationNormalizedSpeed(std::string_view animationName, float normalizedSpeed);
    float GetAnimationSpeed() const;
    float GetAnimationSpeed(std::string_view animationName) const;
    void SetAnimationPosition(std::string_view animationName, float normalizedTime);
    /// How far the clip has moved the fighter in this step.
    Vec2 GetDeltaPosition();
    float GetCurrentClipPosition() const;
    void SetAnimatorMirror(bool toggle);
    bool IsBasicMovePlaying(const BasicMoveInfo& basicMove) const;
    /// Plays the move's main clip from the beginning. How long it blends with the previous clip is set by the previous
    /// basic move or, if that says nothing, by the new one.
    void PlayBasicMove(Ptr<BasicMoveInfo> basicMove) { PlayBasicMove(basicMove, basicMove->name, true); }
    void PlayBasicMove(Ptr<BasicMoveInfo> basicMove, std::same_as<bool> auto replay)
    {
        PlayBasicMove(basicMove, basicMove->name, replay);
    }
    void PlayBasicMove(Ptr<BasicMoveInfo> basicMove, const std::string& clipName, bool replay = true);
    void PlayBasicMove(Ptr<BasicMoveInfo> basicMove, const std::string& clipName, float blendingTime,
                       bool replay = true);
    void RestoreAnimationSpeed();
    float GetAnimationNormalizedTime(int animFrame, Ptr<MoveInfo> move) const;

    void OnCreated() override;
    void Describe(Fields& f) override;

private:
    void LinkCharges();
    Ptr<MoveInfo> Renamed(Ptr<MoveInfo> move, const char* name);
    void RegisterClips();
    void RegisterMove(Ptr<MoveInfo> move);
    void RegisterBasicMove(const BasicMoveInfo& move);
    Clip* RegisterClip(const std::shared_ptr<Clip>& clip, const std::string& name, float speed, WrapMode wrapMode);
    void AddReversalEvents(Clip& clip, Ptr<MoveInfo> move);

    MoveLookUpInfo& GetMoveLookUp() const;
    void ReverseByItself();
    void CloseReversalWindow();
    void ConnectSuccess(Ptr<MoveInfo> move);
    void ShowDamageBar();
    void StopGetUp();

    void ShowBodyParts();
    void ShowEffect(const BasicMoveInfo& basicMove);
    void DescribeEvents(Fields& f);

    // this fighter's own copies of moves, and the parameters of the events in moves; they don't change during the fight
    Heap m_definitions;
    Connection m_moveStarted; // connected to every move that the fighter begins
    // the routine GetUp, if the engine runs it; empty if the fight's steps run it, as in a recorded fight
    RoutineHandle m_getUp;
};
