// From where the menu's stage is seen in one of its views: the object's place, and what stands in the middle.
#pragma once

#include "engine/scene/SceneObject.h"
#include "ui/shared/MenuManager.h"

class MenuCamera : public Component
{
public:
    MenuManager::CameraState state = MenuManager::CameraState::NONE;
    Vec3 at{0.0f};
    float transitionTime = 1.0f; // seconds until the camera is there

    /// On narrow screens from farther away, so that as much shows from side to side.
    Vec3 From() const;

    void Describe(Fields& f) override;
};
