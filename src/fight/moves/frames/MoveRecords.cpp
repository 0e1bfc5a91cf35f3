// Describes the members of the small records that moves consist of.
#include "engine/base/Fields.h"
#include "engine/ui/layout/ObjectTemplate.h"
#include "fight/moves/MoveInfo.h"
#include "fight/moves/frames/HitTypeOptions.h"
#include "fight/moves/frames/HurtBox.h"
#include "fight/moves/frames/PullIn.h"

// This record has no flag for having been carried out, unlike those with casted, since its speed
// holds from castingFrame on.
void AnimSpeedKeyFrame::Describe(Fields& f) { MEMBERS(f, castingFrame, speed); }

// Two ways of moving share this record. With customAppliedForceOptions set, distanceToOpponent and
// moveTime describe a place beside the opponent, and force isn't used as a push.
void AppliedForce::Describe(Fields& f)
{
    MEMBERS(f, castingFrame, resetPreviousVertical, resetPreviousHorizontal, force, customAppliedForceOptions,
            distanceToOpponent, moveTime, distanceToOpponentPadding, casted);
}

// The units differ: castingFrame counts frames of the move, duration is in seconds, and a
// percentage of 50 means half the move's speed.
void SlowMoEffect::Describe(Fields& f) { MEMBERS(f, castingFrame, duration, percentage, casted); }

void BodyPartVisibilityChange::Describe(Fields& f) { MEMBERS(f, castingFrame, bodyPart, visible, casted); }

// The range is half open. With a begin of 10 and an end of 15, hits miss in frames 10 to 14, which
// are five frames.
void DodgeFrames::Describe(Fields& f) { MEMBERS(f, activeFramesBegin, activeFramesEnds); }

// soundKey_OnCage replaces soundKey in a cage and doesn't add a second sound. A soundDuration of 0
// means no early fade, not silence.
void SoundEffect::Describe(Fields& f)
{
    MEMBERS(f, castingFrame, m_audioSource, m_VOPlayStage, soundKey, soundKey_OnCage, soundProbability, soundDuration,
            canOverride, overrideProbability, hapticEvent, hapticType, casted);
}

// prefab and m_vfxName are two ways to name the effect, of which basic moves use the first and
// other moves the second, so both must stay listed.
void ParticleInfo::Describe(Fields& f)
{
    MEMBERS(f, prefab, duration, stick, offSet, bodyPart, m_playOnOpponent, m_playOnAttackingPartner, m_vfxName,
            m_arenaDock);
}

// At rest: `followXBounds` and `followYBounds` of areas and boxes, which would follow the outline of the drawn body
// part. All packaged ones have a size of their own.
void BlockArea::Describe(Fields& f)
{
    MEMBERS(f, activeFramesBegin, activeFramesEnds, bodyPart, shape, rect, followXBounds, followYBounds, radius, offSet,
            position);
}

// position is no setting of the move: it is filled in when a pull begins, yet it is listed with
// the settings.
void PullIn::Describe(Fields& f) { MEMBERS(f, speed, forceStand, characterBodyPart, enemyBodyPart, position); }

void RopeObject::Describe(Fields& f)
{
    MEMBERS(f, m_isCasted, m_castFrame, m_ropeControllerType, m_ropeAnim, m_leftSide, m_rightSide, m_frontSide,
            m_backSide, m_switchSide);
}

// Both ranges are in percent, and their defaults of 0 to 100 exclude no distance and no part of a
// jump.
void PossibleMoveStates::Describe(Fields& f)
{
    MEMBERS(f, possibleState, jumpArcBegins, jumpArcEnds, proximityRangeBegins, proximityRangeEnds, movingForward,
            movingBack, standBy, blocking, stunned);
}

void PlayerConditions::Describe(Fields& f) { MEMBERS(f, basicMoveLimitation, possibleMoveStates); }

void HurtBox::Describe(Fields& f)
{
    MEMBERS(f, bodyPart, shape, rect, followXBounds, followYBounds, radius, offSet, isBlock, position);
}

// autoHitStop chooses between two times. With the defaults it is true and freezingTime is 0, so
// the 0.1 seconds in hitStop count only once autoHitStop is false.
void HitTypeOptions::Describe(Fields& f)
{
    MEMBERS(f, hitParticle, killTime, m_audioKey, m_audioKey_OnCage, spawnPoint, freezingTime, animationSpeed,
            autoHitStop, hitStop, shakeCharacterOnHit, shakeCameraOnHit, shakeDensity, m_posOffset, m_vfxName,
            m_bodyPart, m_onOpponent, m_onAttackerPartner, m_isSticky, hapticEvent, hapticType);
}

// As with dodging, activeFramesEnds is the first frame after the protection. While
// completelyInvincible is true, bodyParts has no effect.
void InvincibleBodyParts::Describe(Fields& f)
{
    MEMBERS(f, bodyParts, completelyInvincible, ignoreBodyColliders, activeFramesBegin, activeFramesEnds);
}

void ModifierVFXConfig::Describe(Fields& f) { MEMBERS(f, m_VFX, m_Helper, m_Offset, m_OrientAsParent, m_isSticky); }

void ModifierState::Describe(Fields& f)
{
    MEMBERS(f, m_state, m_isCasted, m_frame, m_disableOnFinish, m_audioChannel, m_audioKey, m_audioKey_OnCage, m_hitVfx,
            m_hitEffectOffset, m_VFXConfigList);
}

void ModifierObject::Describe(Fields& f)
{
    MEMBERS(f, m_type, m_rangeMax, m_rangeMin, m_state, m_position, m_rotation);
}

void WeaponVFXConfig::Describe(Fields& f) { MEMBERS(f, m_VFX, m_Helper, m_Offset, m_isSticky, m_frameNo); }

void MoveParticleEffect::Describe(Fields& f) { MEMBERS(f, castingFrame, particleEffect, casted); }

void CharacterSpecificMoves::Describe(Fields& f) { MEMBERS(f, move, characterName); }

// A null move is valid here and means that moveName picks one of the opponent's own moves, so the
// two members belong together.
void OpponentOverride::Describe(Fields& f)
{
    MEMBERS(f, position, castingFrame, stun, stunTime, overrideHitAnimations, resetAppliedForces, m_dontSetPosition,
            standUpOptions, move, moveName, characterSpecificMoves, casted);
}

// hurtBox, blockableArea and hitEffects are whole records held by value, with descriptions of
// their own above, while the three linked moves are pointers.
void Projectile::Describe(Fields& f)
{
    MEMBERS(f, castingFrame, projectilePrefab, impactPrefab, bodyPart, castingOffSet, speed, directionAngle, duration,
            impactDuration, fixedZAxis, projectileCollision, unblockable, hurtBox, blockableArea, spaceBetweenHits,
            totalHits, groundHit, airHit, downHit);
    // Continues the list with the effect on the opponent and the attacker's next moves. The two
    // calls together name each member once, so a new member belongs in just one of them.
    MEMBERS(f, resetPreviousHitStun, hitStunOnHit, hitStunOnBlock, overrideHitEffects, armorBreaker, hitEffects,
            damageType, damageOnHit, damageOnBlock, damageScaling, obeyDirectionalHit, hitEffectsOnHit, pushForce,
            hitStrength, hitType, moveLinkOnStrike, moveLinkOnBlock, moveLinkOnParry, forceGrounded, casted);
}
