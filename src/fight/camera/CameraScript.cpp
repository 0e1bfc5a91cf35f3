#include "fight/camera/CameraScript.h"

#include "engine/base/Fields.h"

void CameraScript::Describe(Fields& f)
{
    MEMBERS(f, targetPosition, currentLookAtPosition, targetRotation, targetFieldOfView, movementSpeed, rotationSpeed,
            freeCameraSpeed, edgeRight, edgeLeft, lastOwner, standardDistance, standardGroundHeight, disableFixedUpdate,
            killCamMove, cinematicFreeze);
}
