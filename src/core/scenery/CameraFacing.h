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

    Ref<Camera> referenceCamera; // the camera towards which the objects are turned; null: the main camera
    std::vector<Ref<SceneObject>> _Transforms;
    bool reverseFace = false; // if true, the objects face in the camera's direction, instead of towards it
    Axis axis = Axis::up;     // the camera's direction that is up for the turned objects

    static Vec3 GetAxis(Axis axis);

    void Describe(Fields& f) override;
    void OnCreated() override;
    void OnLateFrame() override;
};
