#include "fight/physics/PhysicsScript.h"

#include "engine/base/Fields.h"
#include "engine/scene/SceneObject.h"
#include "fight/controller/ControlsScript.h"
#include "fight/moves/MoveSetScript.h"

void PhysicsScript::Describe(Fields& f)
{
    MEMBERS(f, freeze, airTime, isGroundBouncing, isWallBouncing, wallBounceTimes, groundBounceTimes, isTakingOff,
            isLanding, currentAirJumps, overrideStunAnimation, moveDirection, verticalForce, horizontalForce,
            verticalTotalForce, appliedGravity, myControlsScript, myMoveSetScript, character);
}
