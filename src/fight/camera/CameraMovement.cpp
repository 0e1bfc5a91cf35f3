#include "fight/camera/CameraMovement.h"

#include "engine/anim/Clip.h"
#include "engine/base/Fields.h"
#include "engine/ui/layout/ObjectTemplate.h"

void CameraMovement::Describe(Fields& f)
{
    MEMBERS(f, cinematicType, animationClip, prefab, camAnimationSpeed, position, rotation, castingFrame, duration,
            fieldOfView, camSpeed, freezePhysics, myAnimationSpeed, opAnimationSpeed, casted, over, time);
}
