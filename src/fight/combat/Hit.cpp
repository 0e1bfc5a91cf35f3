/*
 * Names the fields of a hit to a Fields object, group by group and in the order in which the class
 * declares them, so a member added to Hit has to be added here as well before anything that works
 * through Fields can know it.
 */
#include "fight/combat/Hit.h"

#include "engine/base/Fields.h"
#include "engine/ui/layout/ObjectTemplate.h"
#include "fight/moves/MoveInfo.h"

/// Lists what a move's file can set. There are no settings that no move uses, such as more damage to a stunned
/// opponent.
void Hit::Describe(Fields& f)
{
    MEMBERS(f, activeFramesBegin, activeFramesEnds, hitConfirmType, throwMove, techMove, techable, continuousHit,
            unblockable, bDisableRootMotionOnHit, isComboEnder, spaceBetweenHits);
    MEMBERS(f, groundHit, crouchingHit, airHit, stunHit, opponentConditions, downHit);
    MEMBERS(f, overrideHitEffects, hitEffects, overrideEffectSpawnPoint, spawnPoint, overrideHitAnimationBlend,
            newHitBlendingIn, hitStrength);
    // hitStunType gives the unit of the stun values, frames or seconds, so a change of the type
    // alone gives the same numbers another meaning.
    MEMBERS(f, hitStunType, hitStunOnHit, hitStunOnBlock, frameAdvantageOnHit, frameAdvantageOnBlock, damageOnHit,
            damageOnBlock, doesntKill, hitType);
    MEMBERS(f, m_stunOpponent, m_stunIfStunned, m_stunIfBlocked, m_setStunStance, m_stunDutation);
    MEMBERS(f, m_overrideVfx, m_hitEffectBodyPart, m_hitVfx, m_hitEffectOnSelf, m_hitEffectOnAttackingPartner,
            m_hitEffectSticky, m_hitEffectOffset);
    MEMBERS(f, resetPreviousHorizontalPush, resetPreviousVerticalPush, pushForce, resetPreviousHorizontal,
            resetPreviousVertical, appliedForce, cornerPush, groundBounce, overrideForcesOnGroundBounce,
            resetGroundBounceHorizontalPush, resetGroundBounceVerticalPush, groundBouncePushForce, wallBounce,
            knockOutOnWallBounce, overrideForcesOnWallBounce, resetWallBounceHorizontalPush,
            resetWallBounceVerticalPush, wallBouncePushForce);
    // Unlike the settings before it, `disabled` is a state that changes during a fight: it tells
    // that the hit has struck already.
    MEMBERS(f, hurtBoxes, pullEnemyIn, pullSelfIn, disabled);
}
