/*
 * Looks for the first reason why the fight hasn't settled and words it for the log. ActivityInRing
 * checks the states of the whole fight, then asks ActivityOf about the player and after that the
 * opponent, so a busy player hides what the opponent is doing.
 */
#include "fight/drills/CombatRest.h"

#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/moves/MoveInfo.h"
#include "fight/physics/PhysicsScript.h"

/// Returns why the fighter isn't at rest, as a text such as "is stunned"; empty for a fighter who stands and does
/// nothing.
static std::string ActivityOf(const ControlsScript& fighter)
{
    const PhysicsScript& body = *fighter.myPhysicsScript;
    // Must come first: a dead fighter counts as at rest, and the checks below could otherwise
    // report that fighter as knocked down and keep the ring from becoming calm.
    if (fighter.isDead) return {};
    if (fighter.currentMove) return "is playing move '" + fighter.currentMove->moveName + "'";
    if (fighter.currentSubState == SubStates::Stunned) return "is stunned";
    if (fighter.stun.blockStunned) return "is in block stun";
    if (fighter.stun.stunTime > 0.0f) return "has stun time left";
    if (fighter.stun.m_isInPhysicalStun) return "is in physical stun";
    if (fighter.currentState == PossibleStates::Down) return "is knocked down";
    if (fighter.currentState != PossibleStates::Stand) return "is airborne or crouching";
    if (body.freeze) return "is frozen by a cinematic";
    if (body.IsMoving()) return "is still being pushed";
    if (body.isTakingOff || body.isLanding) return "is taking off / landing";
    return fighter.m_isInIdle ? "" : "has not returned to idle";
}

std::string CombatRest::ActivityInRing()
{
    if (KRN::IsInCinematicMode()) return "cinematic";
    if (KRN::IsInSpecial()) return "special-move flow";
    // Without both fighters there is nothing to wait for, so the ring counts as calm.
    if (!KRN::p1ControlsScript || !KRN::p2ControlsScript) return {};
    if (const std::string deed = ActivityOf(*KRN::p1ControlsScript); !deed.empty()) return "Player " + deed;
    const std::string deed = ActivityOf(*KRN::p2ControlsScript);
    return deed.empty() ? "" : "Opponent " + deed;
}
