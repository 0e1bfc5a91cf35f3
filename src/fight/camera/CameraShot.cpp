/*
 * Records a camera's view in the world and puts the camera back into it, even if it has another
 * parent by then.
 */
#include "fight/camera/CameraShot.h"

#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"

CameraShot CameraShot::Of(const Camera& camera)
{
    const SceneObject& object = camera.Object();
    const Mat4& seen = object.LocalToWorld();
    // Both fighters must already have their figures when a shot is taken.
    const auto hips = [](const ControlsScript& fighter) { return fighter.character->FindDeep("Hips")->Position(); };
    return {.parent = object.Parent(),
            .pose = object.LocalPose(),
            .fieldOfView = camera.fieldOfView,
            .place = object.Position(),
            .ahead = Vec3(seen[2]),
            .up = Vec3(seen[1]),
            .middle = (hips(*KRN::p1ControlsScript) + hips(*KRN::p2ControlsScript)) * 0.5f};
}

void CameraShot::ShowAgain(Camera& camera) const
{
    camera.fieldOfView = fieldOfView;
    camera.Object().SetPosition(place);
    LookAlong(camera.Object(), ahead, up);
}

void LookAlong(SceneObject& object, Vec3 ahead, Vec3 up)
{
    // With a w of 0, the parent's inverse turns the directions but doesn't shift them by the
    // parent's place.
    const Mat4 intoParent = object.Parent() ? glm::inverse(object.Parent()->LocalToWorld()) : Mat4(1.0f);
    object.SetLocalRotation(TurnTowards(Vec3(intoParent * Vec4(ahead, 0.0f)), Vec3(intoParent * Vec4(up, 0.0f))));
}
