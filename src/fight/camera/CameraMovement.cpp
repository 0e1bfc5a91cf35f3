#include "fight/camera/CameraMovement.h"

#include "engine/base/EnumTable.h"
#include "engine/anim/Clip.h"
#include "engine/base/Fields.h"
#include "engine/ui/layout/ObjectTemplate.h"

const EnumTable& NamesOf(CinematicType)
{
    static const EnumTable names{{"CameraEditor", 0}, {"AnimationFile", 1}, {"Prefab", 2}};
    return names;
}

void CameraMovement::Describe(Fields& f)
{
    MEMBERS(f, cinematicType, animationClip, prefab, camAnimationSpeed, position, rotation, castingFrame, duration,
            fieldOfView, camSpeed, freezePhysics, myAnimationSpeed, opAnimationSpeed, casted, over, time);
}
