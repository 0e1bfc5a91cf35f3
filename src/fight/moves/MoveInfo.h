// A move: its clip, the conditions for its beginning, what happens on its frames, and the moves that may follow.
// Definitions are loaded and frozen by MoveLibrary; a fighter plays a copy, which stores the progress.
#pragma once

#include "fight/camera/CameraMovement.h"
#include "fight/combat/CustomEvent.h"
#include "fight/kinds/ButtonPress.h"
#include "fight/kinds/CombatStances.h"
#include "fight/kinds/CurrentFrameData.h"
#include "fight/kinds/ExecutionBufferType.h"
#include "fight/kinds/eBasicMoveType.h"
#include "fight/kinds/eCardBlockableType.h"
#include "fight/kinds/eChargeType.h"
#include "fight/kinds/eLoopType.h"
#include "fight/kinds/eMyButton.h"
#include "fight/kinds/ePinType.h"
#include "fight/kinds/eReversalResult.h"
#include "fight/kinds/eStandUpType.h"
#include "fight/moves/frames/AnimSpeedKeyFrame.h"
#include "fight/moves/frames/AppliedForce.h"
#include "fight/moves/frames/BlockArea.h"
#include "fight/moves/frames/BodyPartVisibilityChange.h"
#include "fight/moves/frames/DodgeFrames.h"
#include "fight/moves/frames/InvincibleBodyParts.h"
#include "fight/moves/frames/ModifierObject.h"
#include "fight/moves/frames/MoveParticleEffect.h"
#include "fight/moves/frames/OpponentOverride.h"
#include "fight/moves/frames/PlayerConditions.h"
#include "fight/moves/frames/Projectile.h"
#include "fight/moves/frames/RopeObject.h"
#include "fight/moves/frames/SlowMoEffect.h"
#include "fight/moves/frames/SoundEffect.h"

#include "engine/anim/WrapMode.h"

#include <set>

class Clip;
class FrameLink;
class Hit;

class MoveInfo : public HeapObject
{
public:
    std::string name;     // name of the move's file, by which its clip is also played
    std::string moveName; // the name in logs, and by which other moves refer to this one
    int fps = 60;

    // How the move affects the fighter's body
    bool ignoreGravity = false;
    bool ignoreFriction = false;
    bool disableHeadLook = true;
    // How the fighter's direction changes at the move's end: the members with "Left" count for a fighter who faces
    // left, those with "Right" for one who faces right.
    bool forceMirrorLeft = false;
    bool forceMirrorRight = false;
    bool invertRotationLeft = false;
    bool invertRotationRight = false;
    bool autoCorrectRotation = false; // the fighter turns to the opponent at the frame `frameWindowRotation`
    int frameWindowRotation = 0;

    // How many gauge points the move costs, and how many it gives to the fighter, or to the opponent (`op`). They are
    // neither energy nor health, and only count if the fight's settings have a gauge.
    int gaugeUsage = 0;
    int gaugeGainOnMiss = 0;
    int gaugeGainOnHit = 0;
    int gaugeGainOnBlock = 0;
    int opGaugeGainOnBlock = 0;
    int opGaugeGainOnParry = 0;
    int opGaugeGainOnHit = 0;

    // The clip
    std::shared_ptr<Clip> animationClip;
    WrapMode wrapMode = WrapMode::Default;
    bool fixedSpeed = true;  // the clip keeps its speed, and ignores the key frames for speed
    bool slowEnable = false; // slow motion also makes the move's frames last longer
    float animationSpeed = 1.0f;
    std::vector<AnimSpeedKeyFrame> animSpeedKeyFrame;
    int totalFrames = 15;
    int startUpFrames = 0;
    int activeFrames = 1;
    int recoveryFrames = 2;
    bool applyRootMotion = false;
    bool overrideBlendingIn = true;
    bool overrideBlendingOut = false;
    float blendingIn = 0.0f;
    float blendingOut = 0.0f;

    // Whether the move blocks, and the fighter's stance, stun and place at its start and end
    bool isBlockMove = false;
    bool m_isSwitchStanceMove = false;
    CombatStances m_targetStance = CombatStances::Stance1;
    bool m_switchStanceOnBlock = false;
    float m_switchStanceDuration = 0.0f; // seconds for which the fighter has another stance; 0: permanently
    bool m_physicalStun = false;
    bool m_physicalStunOnBlock = false;
    float m_physicalStunDuration = 0.0f;
    bool m_isResetPositionAtStart = false;
    bool m_isResetPositionOnEnd = false;
    Vec3 m_resetPosition{0.0f};
    bool m_customRopeVisibility = false;
    float m_ropeVisibilityValue = 0.0f;
    std::vector<CustomEvent> customEvents;
    bool m_isStartDrainOnHit = false;
    bool m_isOverrideExecutionBuffer = false;
    ExecutionBufferType m_executionBufferType = ExecutionBufferType::OnlyMoveLinks;

    // What the move does when a card plays several moves in a row, such as loops, pins and standing up
    bool m_isDontExitLoopImmediately = false;
    bool m_isPinType = false;
    ePinType m_pinType = ePinType::None;
    bool m_isAgressivePin = false;
    bool m_isSubmissionPin = false;
    bool m_isStandupType = false;
    eStandUpType m_standType = eStandUpType::NONE;
    eChargeType m_chargeType = eChargeType::NONE;
    eReversalResult m_reversalType = eReversalResult::NONE;
    eLoopType m_sourceLoopType = eLoopType::NONE;
    eLoopType m_targetLoopType = eLoopType::NONE;
    eCardBlockableType m_blockableType = eCardBlockableType::UNBLOCKABLE;
    eBasicMoveType m_basicType = eBasicMoveType::NONE;
    std::string m_strCustomData;

    // The buttons that begin the move
    bool chargeMove = false; // the first button of `buttonSequence` must be held for `chargeTiming` seconds
    float chargeTiming = 0.7f;
    bool allowInputLeniency = false;
    bool allowNegativeEdge = true;
    int leniencyBuffer = 3;
    bool onReleaseExecution = false;
    bool onPressExecution = true;
    std::vector<ButtonPress> buttonSequence;
    std::vector<ButtonPress> buttonExecution;
    std::vector<eMyButton> myButton; // cards that the move belongs to; the first one counts as the card of this move
    std::vector<Ptr<MoveInfo>> previousMoves;
    std::vector<Ptr<FrameLink>> frameLinks;

    // Effects that the move makes on its frames
    std::vector<MoveParticleEffect> particleEffects;
    std::vector<AppliedForce> appliedForces;
    std::vector<SlowMoEffect> slowMoEffects;
    std::vector<BodyPartVisibilityChange> bodyPartVisibilityChanges;
    std::vector<OpponentOverride> opponentOverride;
    std::vector<SoundEffect> soundEffects;
    std::vector<SoundEffect> VOEffects;
    std::set<size_t> spokenLines; // indices of VOEffects; not rewound, so that no line is said twice
    std::vector<CameraMovement> cameraMovements;
    std::vector<CameraMovement> altCameraMovements;
    std::vector<Ptr<Hit>> hits;
    BlockArea blockableArea;
    bool m_IsInDodge = false;
    std::vector<DodgeFrames> dodgeFramesConfigs;
    std::vector<InvincibleBodyParts> invincibleBodyParts;
    bool m_IsHitMiss = false;
    PlayerConditions opponentConditions;
    PlayerConditions selfConditions;
    std::vector<ModifierObject> modifiers;
    std::vector<RopeObject> ropes;
    std::vector<Projectile> projectiles;
    bool m_hasCameraVariations = false;
    bool m_cameraVariationExecuted = false;
    bool bHasDamageBarQTE = false;
    float damageBarDuration = 1.0f;

    // The state of a move that is being played, only stored in the copy that a fighter plays
    bool cancelable = false;
    int currentFrame = 0;
    int overrideStartupFrame = 0;
    float currentTick = 0.0f;
    bool hitConfirmOnBlock = false;
    bool hitConfirmOnParry = false;
    bool hitConfirmOnStrike = false;
    bool hitAnimationOverride = false;
    bool isForced = false; // forced by an ability, so the fighter can't leave the move
    StandUpOptions standUpOptions = StandUpOptions::None;
    CurrentFrameData currentFrameData = CurrentFrameData::Any;

    /// Whether the move throws the opponent. `techable`: whether the opponent can get out of the throw.
    bool IsThrow(bool techable) const;
    /// Whether the move is a pin that was counted to three.
    bool IsWonPin() const { return m_isPinType && m_reversalType == eReversalResult::SUCCESS; }
    /// The move of both fighters when the opponent gets out of the throw; null if that isn't possible.
    Ptr<MoveInfo> GetTechMove() const;
    /// Whether another move belongs to this one and follows it, so that this one's end changes nothing in the fight.
    bool GoesOn() const;
    /// The button that begins the move; NONE if it begins without one.
    ButtonPress EngineButton() const;
    /// The card of the move; NONE if it has none.
    eMyButton CardButton() const;

    void Describe(Fields& f) override;
};
