/*
 * Gives all listed objects the same rotation in each late frame, taken from the camera's rotation
 * and not its position, so they stand parallel to the picture instead of each pointing at the
 * camera.
 */
#include "core/scenery/CameraFacing.h"

#include "engine/base/Fields.h"
#include "engine/render/Camera.h"

void CameraFacing::Describe(Fields& f)
{
    f("referenceCamera", referenceCamera).SetByCode();
    MEMBERS(f, _Transforms, reverseFace, axis);
}

Vec3 CameraFacing::GetAxis(Axis axis)
{
    // Must keep the order of Axis; values beyond it count as up.
    constexpr Vec3 axes[] = {{0, 1, 0}, {0, -1, 0}, {-1, 0, 0}, {1, 0, 0}, {0, 0, 1}, {0, 0, -1}};
    const auto place = static_cast<size_t>(axis);
    return place < std::size(axes) ? axes[place] : axes[0];
}

void CameraFacing::OnCreated()
{
    if (!referenceCamera) referenceCamera = Camera::Main();
}

void CameraFacing::OnLateFrame()
{
    if (!referenceCamera) return;
    const Quat camera = referenceCamera->Object().Rotation();
    const Quat turned = TurnTowards(camera * GetAxis(reverseFace ? Axis::forward : Axis::back), camera * GetAxis(axis));
    for (const Ref<SceneObject>& object : _Transforms)
        if (object) object->SetRotation(turned);
}
