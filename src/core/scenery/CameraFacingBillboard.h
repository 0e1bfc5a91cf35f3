// Gives its object the same rotation as the camera.
// At rest: a layout that uses this component.
#pragma once

#include "engine/scene/Component.h"

class Camera;

class CameraFacingBillboard : public Component
{
public:
    Ref<Camera> m_Camera;

    void Describe(Fields& f) override;
    void OnFrame() override;
};
