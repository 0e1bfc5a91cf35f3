/*
 * Describes a fighter's basic moves and links each to a text and a reference value. A
 * BasicMoveInfo holds the clips and settings of one move, and ClipName derives the name for one of
 * its numbered clips. BasicMoves has one member per move, and Slots returns a table through which
 * code can visit these members in a loop instead of naming them. The two Describe methods list the
 * fields by hand, so a new move has to be entered both there and in the table.
 */
#include "fight/moves/BasicMoves.h"

#include "engine/anim/Clip.h"
#include "engine/base/Fields.h"
#include "engine/ui/layout/ObjectTemplate.h"

// Numbers 2 and 3 refer to the separate fields `clip2` and `clip3`, and other numbers to the
// `clip` list, whose first element has the number `firstNumberOfClip`. If there is no clip for the
// number, the plain name is returned, so a caller still gets a usable name. For a move named
// "idle", number 2 gives "idle_2" if `clip2` is set and "idle" if it is null.
std::string BasicMoveInfo::ClipName(int number) const
{
    // For a number below `firstNumberOfClip` the difference is negative and wraps to a huge index.
    // That does no harm, since the condition below compares the number before it uses the index.
    const size_t index = static_cast<size_t>(number - firstNumberOfClip);
    const bool isThere = number == 2   ? clip2 != nullptr
                         : number == 3 ? clip3 != nullptr
                                       : number >= firstNumberOfClip && index < clip.size() && clip[index];
    return isThere ? name + "_" + std::to_string(number) : name;
}

void BasicMoveInfo::Describe(Fields& f)
{
    MEMBERS(f, clip, clip1, clip2, clip3, stunClip, wrapMode, autoSpeed, animationSpeed, restingClipInterval,
            overrideBlendingIn, overrideBlendingOut, blendingIn, blendingOut, invincible, disableHeadLook,
            applyRootMotion, isBlockMove, soundEffects, particleEffect, reference, name);
}

// The entries hold pointers to members, not to objects, so one table serves every BasicMoves; a
// caller applies an entry to the object it has at hand.
std::span<const BasicMoves::Slot> BasicMoves::Slots()
{
    using enum BasicMoveReference;
    // Static, because the returned span only refers to the array and must stay valid after the
    // return. The three columns are independent and can't be derived from one another:
    // `fallingFromGroundBounce` has the text "fallingFromBounce" and the reference
    // FallDownFromGroundBounce, and `getHitAir` has HitAirJuggle. Renaming a member therefore
    // doesn't require a new text.
    static constexpr Slot slots[] = {
        {&BasicMoves::idle, "idle", Idle},
        {&BasicMoves::moveForward, "moveForward", MoveForward},
        {&BasicMoves::moveBack, "moveBack", MoveBack},
        {&BasicMoves::takeOff, "takeOff", TakeOff},
        {&BasicMoves::jumpStraight, "jumpStraight", JumpStraight},
        {&BasicMoves::jumpBack, "jumpBack", JumpBack},
        {&BasicMoves::jumpForward, "jumpForward", JumpForward},
        {&BasicMoves::fallStraight, "fallStraight", FallStraight},
        {&BasicMoves::fallBack, "fallBack", FallBack},
        {&BasicMoves::fallForward, "fallForward", FallForward},
        {&BasicMoves::landing, "landing", Landing},
        {&BasicMoves::crouching, "crouching", Crouching},
        {&BasicMoves::blockingCrouchingPose, "blockingCrouchingPose", BlockingCrouchingPose},
        {&BasicMoves::blockingCrouchingHit, "blockingCrouchingHit", BlockingCrouchingHit},
        {&BasicMoves::blockingHighPose, "blockingHighPose", BlockingHighPose},
        {&BasicMoves::blockingHighHit, "blockingHighHit", BlockingHighHit},
        {&BasicMoves::blockingLowHit, "blockingLowHit", BlockingLowHit},
        {&BasicMoves::blockingAirPose, "blockingAirPose", BlockingAirPose},
        {&BasicMoves::blockingAirHit, "blockingAirHit", BlockingAirHit},
        {&BasicMoves::parryCrouching, "parryCrouching", ParryCrouching},
        {&BasicMoves::parryHigh, "parryHigh", ParryHigh},
        {&BasicMoves::parryLow, "parryLow", ParryLow},
        {&BasicMoves::parryAir, "parryAir", ParryAir},
        {&BasicMoves::groundBounce, "groundBounce", StageGroundBounce},
        {&BasicMoves::standingWallBounce, "standingWallBounce", StageStandingWallBounce},
        {&BasicMoves::standingWallBounceKnockdown, "standingWallBounceKnockdown", StageStandingWallBounceKnockdown},
        {&BasicMoves::airWallBounce, "airWallBounce", StageAirWallBounce},
        {&BasicMoves::fallingFromGroundBounce, "fallingFromBounce", FallDownFromGroundBounce},
        {&BasicMoves::fallingFromAirHit, "fallingFromAirHit", FallDownFromAirJuggle},
        {&BasicMoves::fallDown, "fallDown", FallDownDefault},
        {&BasicMoves::airRecovery, "airRecovery", AirRecovery},
        {&BasicMoves::getHitCrouching, "getHitCrouching", HitStandingCrouching},
        {&BasicMoves::getHitHigh, "getHitHigh", HitStandingHigh},
        {&BasicMoves::getHitLow, "getHitLow", HitStandingLow},
        {&BasicMoves::getHitHighKnockdown, "getHitHighKnockdown", HitStandingHighKnockdown},
        {&BasicMoves::getHitMidKnockdown, "getHitMidKnockdown", HitStandingMidKnockdown},
        {&BasicMoves::getHitAir, "getHitAir", HitAirJuggle},
        {&BasicMoves::getHitCrumple, "getHitCrumple", HitCrumple},
        {&BasicMoves::getHitKnockBack, "getHitKnockBack", HitKnockBack},
        {&BasicMoves::getHitSweep, "getHitSweep", HitSweep},
        {&BasicMoves::standUp, "standUp", StandUpDefault},
        {&BasicMoves::standUpFromAirHit, "standUpFromAirHit", StandUpFromAirJuggle},
        {&BasicMoves::standUpFromKnockBack, "standUpFromKnockBack", StandUpFromKnockBack},
        {&BasicMoves::standUpFromStandingHighHit, "standUpFromStandingHighHit", StandUpFromStandingHighHit},
        {&BasicMoves::standUpFromStandingMidHit, "standUpFromStandingMidHit", StandUpFromStandingMidHit},
        {&BasicMoves::standUpFromCrumple, "standUpFromCrumple", StandUpFromCrumple},
        {&BasicMoves::standUpFromSweep, "standUpFromSweep", StandUpFromSweep},
        {&BasicMoves::standUpFromStandingWallBounce, "standUpFromStandingWallBounce", StandUpFromStandingWallBounce},
        {&BasicMoves::standUpFromAirWallBounce, "standUpFromAirWallBounce", StandUpFromAirWallBounce},
        {&BasicMoves::standUpFromGroundBounce, "standUpFromGroundBounce", StandUpFromGroundBounce},
    };
    return slots;
}

void BasicMoves::Describe(Fields& f)
{
    // Names the same moves in the same order as the table in Slots.
    MEMBERS(f, idle, moveForward, moveBack, takeOff, jumpStraight, jumpBack, jumpForward, fallStraight, fallBack,
            fallForward, landing, crouching, blockingCrouchingPose, blockingCrouchingHit, blockingHighPose,
            blockingHighHit, blockingLowHit, blockingAirPose, blockingAirHit, parryCrouching, parryHigh, parryLow,
            parryAir, groundBounce, standingWallBounce, standingWallBounceKnockdown, airWallBounce,
            fallingFromGroundBounce, fallingFromAirHit, fallDown, airRecovery, getHitCrouching, getHitHigh, getHitLow,
            getHitHighKnockdown, getHitMidKnockdown, getHitAir, getHitCrumple, getHitKnockBack, getHitSweep, standUp,
            standUpFromAirHit, standUpFromKnockBack, standUpFromStandingHighHit, standUpFromStandingMidHit,
            standUpFromCrumple, standUpFromSweep, standUpFromStandingWallBounce, standUpFromAirWallBounce,
            standUpFromGroundBounce);
    // These two have no entry in Slots, so a loop over the table doesn't reach them.
    MEMBERS(f, moveEnabled, parryEnabled);
}
