// Keeps objects turned towards the camera: signs, and pictures of things without depth.
// At rest: a layout that uses this component.
#pragma once

#include "engine/base/NamedEnum.h"
#include "engine/scene/SceneObject.h"

#include <vector>

class Camera;

class CameraFacing : public Component
{
public:
    NAMED_MEMBER_ENUM(Axis, up, down, left, right, forward, back)

    Ref<Camera> referenceCamera; // null: the main camera
    std::vector<Ref<SceneObject>> _Transforms;
    bool reverseFace = false; // faces the same way as the camera, not towards it
    Axis axis = Axis::up;     // the camera's axis that is up for the objects

    static Vec3 GetAxis(Axis axis);

    void Describe(Fields& f) override;
    void OnCreated() override;
    void OnLateFrame() override;
};
