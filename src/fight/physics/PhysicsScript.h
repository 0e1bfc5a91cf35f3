// Moves a fighter's body: walking, pushes, gravity, bounces, and the limits of the ring. Sits on the fighter's root
// object; the fighter's controller steps it.
#pragma once

#include "engine/base/Heap.h"
#include "engine/base/Math.h"
#include "engine/scene/Component.h"

class BasicMoveInfo;
class ControlsScript;
class MoveInfo;
class MoveSetScript;

class PhysicsScript : public Component
{
public:
    bool freeze = false;
    float airTime = 0.0f; // seconds of the whole jump, up and down
    bool isGroundBouncing = false;
    bool isWallBouncing = false;
    int wallBounceTimes = 0;
    int groundBounceTimes = 0;
    // At rest: the next three values are for fighters who jump, which none does yet.
    bool isTakingOff = false;
    bool isLanding = false;
    int currentAirJumps = 0;
    // At rest: a clip for one particular stun, which nothing sets yet.
    Ptr<BasicMoveInfo> overrideStunAnimation;
    float moveDirection = 0.0f; // direction in which the fighter walks along the x axis; 0: none
    float verticalForce = 0.0f; // vertical speed in metres a second
    float horizontalForce = 0.0f;
    float verticalTotalForce = 0.0f; // the vertical speed at take-off; 0 on the ground
    float appliedGravity = 0.0f;
    Ref<ControlsScript> myControlsScript;
    Ref<MoveSetScript> myMoveSetScript;

    void MyStart();
    /// Walks in this direction along the x axis. `isForward`: towards the opponent.
    void Move(float direction, bool isForward);
    /// Pushes the fighter. Positive x points along the direction, which is -1 or 1.
    void AddForce(Vec2 force, int direction);
    void ResetForces(bool horizontal, bool vertical);
    void ResetWeight();
    void ForceGrounded();
    /// Fighters always count as standing on the ground, even when a blow lifts them: the fight needs no more.
    bool IsGrounded() const { return true; }
    bool IsJumping() const { return currentAirJumps > 0; }
    bool IsMoving() const { return moveDirection != 0.0f; }
    /// Moves the body by one fixed step. Called after the step of the fighter's move.
    void ApplyForces(Ptr<MoveInfo> move = nullptr);

    void Describe(Fields& f) override;
};
