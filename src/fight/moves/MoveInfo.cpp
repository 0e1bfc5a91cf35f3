/*
 * Answers questions about a move from its data, and lists its members for `Fields`, through which
 * MoveLibrary fills a move from JSON. The queries change nothing and work out their answer on each
 * call, so they suit a shared definition as well as a fighter's copy. Where a list is empty, they
 * give false, null or NONE.
 */
#include "fight/moves/MoveInfo.h"

#include "engine/anim/Clip.h"
#include "engine/base/Contains.h"
#include "engine/base/Fields.h"
#include "fight/combat/FrameLink.h"
#include "fight/combat/Hit.h"

bool MoveInfo::IsThrow(bool techable) const
{
    // One matching hit is enough, so a move that has both a techable and an untechable throw among
    // its hits answers true for either argument.
    return std::any_of(hits.begin(), hits.end(), [&](Ptr<Hit> hit) {
        return hit->hitConfirmType == HitConfirmType::Throw && hit->techable == techable;
    });
}

Ptr<MoveInfo> MoveInfo::GetTechMove() const
{
    // The first techable throw in the list decides, even if its `techMove` is null; later hits
    // aren't tried then.
    for (Ptr<Hit> hit : hits)
        if (hit->hitConfirmType == HitConfirmType::Throw && hit->techable) return hit->techMove;
    return nullptr;
}

bool MoveInfo::GoesOn() const
{
    using enum eReversalResult;
    // SUCCESS isn't in this list, so a move for which IsWonPin() is true doesn't go on.
    return IsOneOf(m_reversalType, {LOOP, INIT_1, INIT_2, REACTION_REVERSE});
}

ButtonPress MoveInfo::EngineButton() const
{
    // Calling front() on an empty vector is undefined, hence the check. Further buttons in the
    // list are ignored here.
    return buttonExecution.empty() ? ButtonPress::NONE : buttonExecution.front();
}

eMyButton MoveInfo::CardButton() const { return myButton.empty() ? eMyButton::NONE : myButton.front(); }

/// Lists the members that are saved in files. There is none that ends the move when the fighter lands, since jumps are
/// part of the clips, and none that resets the fighter's face, since the models' faces don't move.
void MoveInfo::Describe(Fields& f)
{
    // After reading, MoveLibrary replaces `name` with the last part of the file's path, and uses
    // that for `moveName` too if the file leaves it empty.
    MEMBERS(f, name, moveName, fps, ignoreGravity, ignoreFriction, forceMirrorLeft, forceMirrorRight,
            invertRotationLeft, invertRotationRight, autoCorrectRotation, frameWindowRotation);
    MEMBERS(f, gaugeUsage, gaugeGainOnMiss, gaugeGainOnHit, gaugeGainOnBlock, opGaugeGainOnBlock, opGaugeGainOnParry,
            opGaugeGainOnHit);
    // If the file has no `totalFrames`, MoveLibrary derives it from the clip: 0.5 seconds at 60
    // fps give 30 frames.
    MEMBERS(f, animationClip, disableHeadLook, wrapMode, fixedSpeed, slowEnable, animationSpeed, animSpeedKeyFrame,
            totalFrames, startUpFrames, activeFrames, recoveryFrames, applyRootMotion, overrideBlendingIn,
            overrideBlendingOut, blendingIn, blendingOut);
    MEMBERS(f, isBlockMove, m_isSwitchStanceMove, m_targetStance, m_switchStanceOnBlock, m_switchStanceDuration,
            m_physicalStun, m_physicalStunOnBlock, m_physicalStunDuration, m_isResetPositionAtStart,
            m_isResetPositionOnEnd, m_resetPosition, m_customRopeVisibility, m_ropeVisibilityValue, customEvents,
            m_isStartDrainOnHit, m_isOverrideExecutionBuffer, m_executionBufferType);
    MEMBERS(f, m_isDontExitLoopImmediately, m_isPinType, m_pinType, m_isAgressivePin, m_isSubmissionPin,
            m_isStandupType, m_standType, m_chargeType, m_reversalType, m_sourceLoopType, m_targetLoopType,
            m_blockableType, m_basicType, m_strCustomData);
    MEMBERS(f, chargeMove, chargeTiming, allowInputLeniency, allowNegativeEdge, leniencyBuffer, onReleaseExecution,
            onPressExecution, buttonSequence, buttonExecution, myButton, previousMoves);
    // Links and hits are written out within the move's own file and made anew for it, whereas
    // `previousMoves` points to definitions that other moves share.
    f("frameLinks", frameLinks).Owned();
    MEMBERS(f, particleEffects, appliedForces, slowMoEffects, bodyPartVisibilityChanges, opponentOverride, soundEffects,
            VOEffects, cameraMovements, altCameraMovements);
    SKIPPED(f, spokenLines);
    f("hits", hits).Owned();
    MEMBERS(f, blockableArea, m_IsInDodge, dodgeFramesConfigs, invincibleBodyParts, m_IsHitMiss, opponentConditions,
            selfConditions, modifiers, ropes, projectiles, m_hasCameraVariations, m_cameraVariationExecuted,
            bHasDamageBarQTE, damageBarDuration);
    MEMBERS(f, cancelable, currentFrame, overrideStartupFrame, currentTick, hitConfirmOnBlock, hitConfirmOnParry,
            hitConfirmOnStrike, hitAnimationOverride, isForced, standUpOptions, currentFrameData);
}
