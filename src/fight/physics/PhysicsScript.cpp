/*
 * Turns a fighter's speeds into movement along the ring, flight, bounces and falls. Move, AddForce
 * and ResetForces change the speeds but not the position; ApplyForces then applies them step by
 * step, in the order friction, wall bounce, slide, gravity, limits, landing and walking clip. The
 * helpers share the public fields of PhysicsScript and the hit, stun and state of its
 * ControlsScript. A verticalTotalForce other than 0 marks a body in flight: AddForce sets it, Land
 * and ForceGrounded clear it. MyStart has to run first, as it fills in the references and the
 * gravity.
 */
#include "fight/physics/PhysicsScript.h"

#include "determinism/run/DeterminismMode.h"
#include "engine/base/Fields.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Time.h"
#include "engine/ui/layout/ObjectTemplate.h"
#include "fight/combat/Hit.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/GlobalInfo.h"
#include "fight/engine/KRN.h"
#include "fight/engine/KRNCharacterInfo.h"
#include "fight/flow/LevelManager.h"
#include "fight/moves/MoveInfo.h"
#include "fight/moves/MoveSetScript.h"
#include "fight/presentation/ArenaManager.h"
#include "fight/presentation/ropes/MultiRopeController.h"
#include "services/logging/GameLog.h"

#include <algorithm>
#include <cmath>

namespace {

/// Returns the part of a fighter's sideways force that is left after a bounce off the ropes.
float SpeedKeptAtWall(Sizes bounce)
{
    return bounce == Sizes::Small ? 1.0f / 1.4f : bounce == Sizes::Medium ? 1.0f / 1.2f : 1.0f;
}
// Share of the falling speed that is turned upwards: a landing at -6 with a small bounce gives 6 /
// 2.4 = 2.5.
float SpeedKeptAtGround(Sizes bounce)
{
    return bounce == Sizes::Small ? 1.0f / 2.4f : bounce == Sizes::Medium ? 1.0f / 1.8f : 1.0f / 1.2f;
}

bool IsAtEdge(const PhysicsScript& body)
{
    // Equality has to count, because StayInReach stops a body exactly on the boundary.
    const StageOptions& stage = *KRN::config->selectedStage;
    const float x = body.Object().Position().x;
    return x <= stage.leftBoundary || x >= stage.rightBoundary;
}

void ShowBounce(const PhysicsScript& body, const BounceOptions& options)
{
    ControlsScript& fighter = *body.myControlsScript;
    // A step that runs again after a rewind must not create the effect a second time.
    if (options.bouncePrefab && !DeterminismMode::IsResimulating())
        options.bouncePrefab->Instantiate(&body.Object()).DestroyAfter(options.bounceKillTime);
    if (options.shakeCamOnBounce) fighter.shaking.shakeDensity = options.shakeDensity;
    KRN::PlaySound(options.bounceSound);
}

bool BouncesOffWall(const PhysicsScript& body)
{
    // The flag isWallBouncing stops a body that is still at the edge from bouncing again in the
    // next step; AddForce and ForceGrounded clear it. BounceOffWall relies on the check of
    // currentHit made here.
    const BounceOptions& options = KRN::config->wallBounceOptions;
    const ControlsScript& fighter = *body.myControlsScript;
    return !body.isWallBouncing && static_cast<float>(body.wallBounceTimes) < options.maximumBounces &&
           fighter.currentSubState == SubStates::Stunned && fighter.currentState != PossibleStates::Down &&
           options.bounceForce != Sizes::None && std::abs(body.horizontalForce) >= options.minimumBounceForce &&
           fighter.currentHit && fighter.currentHit->wallBounce && IsAtEdge(body);
}

void ShakeRopes(const PhysicsScript& body)
{
    const ArenaManager* arena = KRN::MyLevelManager ? KRN::MyLevelManager->m_arenaManager.Get() : nullptr;
    if (!arena || !arena->m_multiRopeController) return;
    // The ring's middle lies at x = 0, so the sign of x tells which ropes were hit.
    const bool isLeft = body.Object().Position().x < 0.0f;
    const RopeObject ropes{.m_ropeAnim = eRopeAnimations::Rope_Bounce, .m_leftSide = isLeft, .m_rightSide = !isLeft};
    arena->m_multiRopeController->SetAnimatorsToValue(ropes.m_ropeControllerType, ropes.m_ropeAnim, nullptr, ropes);
}

void BounceOffWall(PhysicsScript& body)
{
    const BounceOptions& options = KRN::config->wallBounceOptions;
    ControlsScript& fighter = *body.myControlsScript;
    const Hit& hit = *fighter.currentHit;
    // The hit either brings its own push, with x turned round to lead away from the ropes, or the
    // sideways speed is reversed and reduced: 7 with a small bounce becomes -5.
    if (hit.overrideForcesOnWallBounce) {
        body.ResetForces(hit.resetWallBounceHorizontalPush, hit.resetWallBounceVerticalPush);
        body.AddForce({-hit.wallBouncePushForce.x, hit.wallBouncePushForce.y}, fighter.m_mirror);
    } else {
        body.horizontalForce *= -SpeedKeptAtWall(options.bounceForce);
    }
    // Chosen after the forces are set, because a push from the hit may have just given the body
    // its upward speed.
    const BasicMoves& moves = *body.myMoveSetScript->basicMoves;
    const Ptr<BasicMoveInfo> clip = body.verticalForce > 0.0f  ? moves.airWallBounce
                                    : hit.knockOutOnWallBounce ? moves.standingWallBounceKnockdown
                                                               : moves.standingWallBounce;
    if (clip->clip1) {
        body.myMoveSetScript->PlayBasicMove(clip);
        // FallDown later compares this name to tell whether the ropes threw the fighter back.
        fighter.currentHitAnimation = clip->name;
    }
    ShakeRopes(body);
    ++body.wallBounceTimes;
    // Has to follow AddForce, which clears the flag.
    body.isWallBouncing = true;
    ShowBounce(body, options);
}

void ApplyFriction(PhysicsScript& body, const Ptr<MoveInfo>& move)
{
    if (move && move->ignoreFriction) return;
    const PhysicsData& data = body.myControlsScript->myInfo->physics;
    const bool isSliding = body.moveDirection == 0.0f && !data.highMovingFriction;
    const float loss = (isSliding ? data.friction : KRN::config->selectedStage->groundFriction) * Time::FixedDelta();
    // Stops at 0, so friction can't push a body backwards: with a loss of 0.3, a speed of 1
    // becomes 0.7 and one of 0.2 becomes 0.
    body.horizontalForce = body.horizontalForce > 0.0f ? std::max(body.horizontalForce - loss, 0.0f)
                                                       : std::min(body.horizontalForce + loss, 0.0f);
}

/// Moves a fighter who is pushed along the ring, but not through the opponent.
void Slide(PhysicsScript& body)
{
    const ControlsScript& fighter = *body.myControlsScript;
    const Vec3 place = body.Object().Position() + Vec3(body.horizontalForce * Time::FixedDelta(), 0.0f, 0.0f);
    const float opponent = fighter.opponent->Position().x;
    // A mirror of 1 means that the fighter stands to the right of the opponent. A step that would
    // reach or pass the opponent's x is dropped whole and ends the push; height plays no part.
    if (fighter.m_mirror == 1 ? place.x > opponent : place.x < opponent)
        body.Object().SetPosition(place);
    else
        body.horizontalForce = 0.0f;
}

void MoveThroughAir(PhysicsScript& body)
{
    if (body.verticalTotalForce == 0.0f) return;
    // The speed changes before the place, so each step already moves with the new speed. The
    // height is cut off at exactly 0, which ApplyForces compares against to notice the landing.
    body.verticalForce -= body.appliedGravity * Time::FixedDelta();
    Vec3 place = body.Object().Position();
    place.y = std::max(place.y + body.verticalForce * Time::FixedDelta(), 0.0f);
    body.Object().SetPosition(place);
}

void StayInReach(const PhysicsScript& body)
{
    const StageOptions& stage = *KRN::config->selectedStage;
    const float reach = KRN::config->cameraOptions.maxDistance;
    const float opponent = body.myControlsScript->opponent->Position().x;
    Vec3 place = body.Object().Position();
    place.x = std::clamp(place.x, opponent - reach, opponent + reach);
    // Comes last so that the ring's limits win over the distance to the opponent. Both clamps need
    // a lower bound that isn't above the upper one.
    place.x = std::clamp(place.x, stage.leftBoundary, stage.rightBoundary);
    body.Object().SetPosition(place);
}

bool BouncesOffGround(const PhysicsScript& body)
{
    const BounceOptions& options = KRN::config->groundBounceOptions;
    const ControlsScript& fighter = *body.myControlsScript;
    // Needs the speed of the fall, so it must be asked before Land clears it. With a minimum of 5,
    // a landing at -6 can bounce and one at -4 can't.
    return static_cast<float>(body.groundBounceTimes) < options.maximumBounces &&
           fighter.currentSubState == SubStates::Stunned && options.bounceForce != Sizes::None &&
           body.verticalForce <= -options.minimumBounceForce && fighter.currentHit && fighter.currentHit->groundBounce;
}

/// Throws a fallen fighter up again.
/// At rest: no hit has set `groundBounce` yet.
void BounceOffGround(PhysicsScript& body)
{
    const BounceOptions& options = KRN::config->groundBounceOptions;
    ControlsScript& fighter = *body.myControlsScript;
    const Hit& hit = *fighter.currentHit;
    if (hit.overrideForcesOnGroundBounce) {
        body.ResetForces(hit.resetGroundBounceHorizontalPush, hit.resetGroundBounceVerticalPush);
        body.AddForce(hit.groundBouncePushForce, fighter.m_mirror);
    } else {
        const float up = -body.verticalForce * SpeedKeptAtGround(options.bounceForce);
        // Clears the fall first; otherwise a fighter with cumulative forces could have the upward
        // speed added to the falling one and lose most of it.
        body.ResetForces(false, true);
        body.AddForce({0.0f, up}, 1);
    }
    ++body.groundBounceTimes;
    // AddForce has just worked out airTime anew for an upward push, so the longer stun takes the
    // new flight into account.
    fighter.stun.stunTime += body.airTime + KRN::config->knockDownOptions.air.knockedOutTime;
    if (const Ptr<BasicMoveInfo>& clip = body.myMoveSetScript->basicMoves->groundBounce; clip->clip1) {
        body.myMoveSetScript->PlayBasicMove(clip);
        fighter.currentHitAnimation = clip->name;
    }
    // Set after AddForce, which clears it.
    body.isGroundBouncing = true;
    ShowBounce(body, options);
}

/// Whether the ropes are so close behind the fighter that they hold the fighter up, instead of a fall on the back.
bool HasRopesBehind(const PhysicsScript& body)
{
    constexpr float lyingRoom = 0.6f;
    const StageOptions& stage = *KRN::config->selectedStage;
    const float x = body.Object().Position().x;
    const bool looksRight = x < body.myControlsScript->opponent->Position().x;
    // With the left boundary at -3, a fighter who looks right has the ropes behind at x = -2.5,
    // but not at -2.
    return looksRight ? x < stage.leftBoundary + lyingRoom : x > stage.rightBoundary - lyingRoom;
}

/// Lets a fighter who was hit into the air come down and lie on the floor for a while. A fighter whom the ropes have
/// thrown back into the ring lies face down.
void FallDown(PhysicsScript& body)
{
    ControlsScript& fighter = *body.myControlsScript;
    const BasicMoves& moves = *body.myMoveSetScript->basicMoves;
    const KnockDownOptions& options = KRN::config->knockDownOptions;
    const bool isThrownBack = moves.airWallBounce->clip2 &&
                              (fighter.currentHitAnimation == moves.airWallBounce->name || HasRopesBehind(body));
    const SubKnockdownOptions& timing = isThrownBack ? options.wallbounce : options.air;
    const Ptr<BasicMoveInfo>& clip = isThrownBack ? moves.airWallBounce : moves.fallDown;
    fighter.stun.stunTime = timing.knockedOutTime + timing.standUpTime;
    fighter.StayStunned(fighter.stun.stunTime);
    // From now on ApplyForces returns before landing and walking, and the ropes no longer throw
    // the fighter back.
    fighter.currentState = PossibleStates::Down;
    if (!clip->clip1)
        GameLog::Error(
            "Fall Down From Air Hit animation not found! Make sure you have it set on Character -> Basic Moves "
            "-> Fall Down From Air Hit");
    fighter.currentHitAnimation = clip->ClipName(isThrownBack ? 2 : 1);
    body.myMoveSetScript->PlayBasicMove(clip, fighter.currentHitAnimation);
}

void Land(PhysicsScript& body, const Ptr<MoveInfo>& move)
{
    if (BouncesOffGround(body)) {
        BounceOffGround(body);
        return;
    }
    // Clearing verticalTotalForce ends the flight: MoveThroughAir does nothing and Land isn't
    // called again until another upward push.
    body.verticalForce = body.verticalTotalForce = body.airTime = 0.0f;
    body.groundBounceTimes = 0;
    body.isGroundBouncing = false;
    // Such a move keeps its own animation, so the fighter neither falls down nor gets a new stun
    // time.
    if (move && move->hitAnimationOverride) return;
    if (body.myControlsScript->currentSubState == SubStates::Stunned) FallDown(body);
}

void ShowWalking(const PhysicsScript& body)
{
    const ControlsScript& fighter = *body.myControlsScript;
    if (body.moveDirection == 0.0f || fighter.currentSubState == SubStates::Stunned || fighter.isBlocking ||
        fighter.stun.blockStunned || fighter.currentMove || fighter.currentState != PossibleStates::Stand)
        return;
    // A mirror of -1 looks towards positive x. With a mirror of 1, a direction of -1 is forward as
    // well, since both comparisons are false.
    const bool isForward = (body.moveDirection > 0.0f) == (fighter.m_mirror == -1);
    const BasicMoves& moves = *body.myMoveSetScript->basicMoves;
    const Ptr<BasicMoveInfo>& clip = isForward ? moves.moveForward : moves.moveBack;
    if (!clip->clip1) {
        const std::string name = isForward ? "Move Forward" : "Move Back";
        GameLog::Error(name + " animation not found! Make sure you have it set on Character -> Basic Moves -> " + name);
    } else if (!body.myMoveSetScript->IsAnimationPlaying(clip->name)) {
        body.myMoveSetScript->PlayBasicMove(clip);
    }
}

}

void PhysicsScript::MyStart()
{
    myControlsScript = Get<ControlsScript>();
    myMoveSetScript = myControlsScript->myMoveSetScript;
    // Reads the fighter's weight through myControlsScript, so that has to be set by now.
    ResetWeight();
}

void PhysicsScript::Move(float direction, bool isForward)
{
    if (freeze || isTakingOff || isLanding) return;
    // Drops the strength of the input: -0.3 becomes -1 and 0.3 becomes 1. Anything that isn't
    // negative counts as 1.
    if (KRN::config->inputOptions.forceDigitalInput) direction = direction < 0.0f ? -1.0f : 1.0f;
    ControlsScript& fighter = *myControlsScript;
    const PhysicsData& data = fighter.myInfo->physics;
    moveDirection = direction;
    fighter.currentSubState = isForward ? SubStates::MovingForward : SubStates::MovingBack;
    // Replaces the sideways speed instead of adding to it. ApplyForces wears it down by friction,
    // so steady walking needs repeated calls.
    horizontalForce = fighter.horizontalForce = direction * (isForward ? data.moveForwardSpeed : data.moveBackSpeed);
}

void PhysicsScript::AddForce(Vec2 force, int direction)
{
    // A new push ends the current bounce, which lets the body bounce off the ropes again.
    isGroundBouncing = isWallBouncing = false;
    const bool isCumulative = myControlsScript->myInfo->physics.cumulativeForce;
    const bool isCaught = verticalForce < 0.0f && force.y > 0.0f && KRN::config->comboOptions.resetFallingForceOnHit;
    // Without cumulative forces, a push replaces both speeds. With them it adds up, unless it
    // catches a falling body: at -5, a push of 8 gives 8 if caught, else 3.
    ResetForces(!isCumulative, !isCumulative || isCaught);
    horizontalForce += force.x * static_cast<float>(direction);
    verticalForce += force.y;
    // A push without upward speed leaves the flight values alone, so a fighter on the ground stays
    // there.
    if (verticalForce <= 0.0f) return;
    // Finds the peak of the flight, the time to fall from there to the floor, and the speed
    // reached by then. With gravity 10, a push of 5 from height 3.75 peaks at 5, falls for 1
    // second and gives 10. The gravity must be above 0.
    const float height = Object().Position().y + verticalForce * verticalForce / (2.0f * appliedGravity);
    airTime = std::sqrt(2.0f * height / appliedGravity);
    verticalTotalForce = appliedGravity * airTime;
}

// Leaves verticalTotalForce alone, so a body in flight goes on falling from a speed of 0.
void PhysicsScript::ResetForces(bool horizontal, bool vertical)
{
    if (horizontal) horizontalForce = 0.0f;
    if (vertical) verticalForce = 0.0f;
}

void PhysicsScript::ResetWeight() { appliedGravity = KRN::config->gravity * myControlsScript->myInfo->physics.weight; }

void PhysicsScript::ForceGrounded()
{
    ResetForces(true, true);
    // Ends the flight here, so that the next step doesn't treat the body at height 0 as a landing.
    verticalTotalForce = airTime = 0.0f;
    currentAirJumps = 0;
    isTakingOff = isLanding = isGroundBouncing = isWallBouncing = false;
    const Vec3 place = Object().Position();
    Object().SetPosition({place.x, 0.0f, place.z});
    myControlsScript->currentState = PossibleStates::Stand;
}

void PhysicsScript::ApplyForces(Ptr<MoveInfo> move)
{
    if (freeze) return;
    ControlsScript& fighter = *myControlsScript;
    // Runs from 0 at take-off to 1 at landing. With a total of 5, speeds of 5, 0 and -5 give 0,
    // 0.5 and 1.
    if (verticalTotalForce != 0.0f)
        fighter.normalizedJumpArc = 1.0f - (verticalTotalForce + verticalForce) / (2.0f * verticalTotalForce);
    // Reading the request also clears it, so a pull sets the place once and replaces the normal
    // movement of that step.
    if (std::exchange(fighter.isPulledIn, false)) {
        Object().SetPosition(fighter.activePullIn.position);
    } else {
        if (horizontalForce != 0.0f) {
            // The bounce is judged by the speed left after friction, and the slide already uses
            // the reversed speed.
            ApplyFriction(*this, move);
            if (BouncesOffWall(*this)) BounceOffWall(*this);
            Slide(*this);
        }
        // A move that ignores gravity halts all vertical movement, rising included.
        if (!move || !move->ignoreGravity) MoveThroughAir(*this);
    }
    StayInReach(*this);
    if (fighter.currentState == PossibleStates::Down) return;
    if (verticalTotalForce != 0.0f && Object().Position().y == 0.0f) Land(*this, move);
    ShowWalking(*this);
    // The walking direction outlasts the input until friction has used up the speed.
    if (horizontalForce == 0.0f && verticalForce == 0.0f) moveDirection = 0.0f;
}

void PhysicsScript::Describe(Fields& f)
{
    MEMBERS(f, freeze, airTime, isGroundBouncing, isWallBouncing, wallBounceTimes, groundBounceTimes, isTakingOff,
            isLanding, currentAirJumps, overrideStunAnimation, moveDirection, verticalForce, horizontalForce,
            verticalTotalForce, appliedGravity, myControlsScript, myMoveSetScript);
}
