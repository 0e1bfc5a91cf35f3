// One of the camera's views of the menu's stage: the object's place is that of the camera, and `at` is the middle of
// the picture.
#pragma once

#include "engine/scene/SceneObject.h"
#include "ui/shared/MenuManager.h"

class MenuCamera : public Component
{
public:
    MenuManager::CameraState state = MenuManager::CameraState::NONE;
    Vec3 at{0.0f};
    float transitionTime = 1.0f; // seconds that the camera takes to reach this view

    /// The camera's place. On narrow screens it is farther away, so that the same width is visible.
    Vec3 From() const;

    void Describe(Fields& f) override;
};
