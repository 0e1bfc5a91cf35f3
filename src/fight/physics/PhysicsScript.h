// Moves a fighter's body: walking, pushes, gravity, bounces, and the limits of the ring. Sits on the fighter's root
// object; his controller steps it.
#pragma once

#include "engine/base/Heap.h"
#include "engine/base/Math.h"
#include "engine/scene/Component.h"

class BasicMoveInfo;
class ControlsScript;
class MoveInfo;
class MoveSetScript;

// At rest: all operations; bodies stay where they are.
class PhysicsScript : public Component
{
public:
    bool freeze = false;
    float airTime = 0.0f; // seconds
    bool isGroundBouncing = false;
    bool isWallBouncing = false;
    int wallBounceTimes = 0;
    int groundBounceTimes = 0;
    bool isTakingOff = false;
    bool isLanding = false;
    int currentAirJumps = 0;
    Ptr<BasicMoveInfo> overrideStunAnimation;
    float moveDirection = 0.0f; // -1 to 1 along x
    float verticalForce = 0.0f; // metres in a second, as below
    float horizontalForce = 0.0f;
    float verticalTotalForce = 0.0f;
    float appliedGravity = 0.0f;
    Ref<ControlsScript> myControlsScript;
    Ref<MoveSetScript> myMoveSetScript;
    Ref<SceneObject> character;

    void MyStart() {}
    /// Forward is to the opponent.
    void Move(float direction, bool isForward) {}
    void Jump() {}
    /// Positive x pushes along the direction, -1 or 1.
    void AddForce(Vec2 force, int direction) {}
    void ResetForces(bool horizontal, bool vertical) {}
    void setVerticalData(float force) {}
    float GetPossibleAirTime(float force) const { return 0.0f; }
    void ApplyNewWeight(float weight) {}
    void ResetWeight() {}
    void ForceGrounded() {}
    void ResetLanding() {}
    bool IsGrounded() const { return true; }
    bool IsJumping() const { return currentAirJumps > 0; }
    bool IsMoving() const { return moveDirection != 0.0f; }
    void ApplyForces(Ptr<MoveInfo> move = nullptr) {}

    void Describe(Fields& f) override;
};
