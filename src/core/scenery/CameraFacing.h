// Keeps objects turned towards the camera, wherever it goes: signs, pictures of things that have no depth.
// At rest: a layout with one.
#pragma once

#include "engine/base/NamedEnum.h"
#include "engine/scene/SceneObject.h"

#include <vector>

class Camera;

class CameraFacing : public Component
{
public:
    NAMED_MEMBER_ENUM(Axis, up, down, left, right, forward, back)

    Ref<Camera> referenceCamera; // the main one where none is set
    std::vector<Ref<SceneObject>> _Transforms;
    bool reverseFace = false; // they look where the camera does
    Axis axis = Axis::up;     // of the camera, which is above for them

    static Vec3 GetAxis(Axis axis);

    void Describe(Fields& f) override;
    void OnCreated() override;
    void OnLateFrame() override;
};
