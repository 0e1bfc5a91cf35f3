// Keeps two fighters in the picture: it stands in front of the middle between them, as close as possible, and moves
// slightly as if it were breathing.
#pragma once

#include "engine/scene/SceneObject.h"

class FramingCamera : public Component
{
public:
    Ref<SceneObject> left, right;
    float headRoom = 0.35f; // metres of space above and below the taller fighter
    float sideRoom = 0.9f;  // metres of space to the left and right of the fighters
    // smallest distance in metres between the camera and the line that joins the fighters
    float nearestDistance = 2.2f;
    float farthestDistance = 2.9f; // largest distance in metres; farther back, the ropes would stand before the camera
    float followSeconds = 0.6f;    // seconds in which the camera catches up with most of a movement
    float swayDegrees = 5.0f;

    void Describe(Fields& f) override;
    void OnStarted() override;
    void OnLateFrame() override;

private:
    struct View
    {
        Vec3 middle{0.0f};
        float distance = 3.0f;
    };
    View WantedView() const;
    void LookFrom(const View& view);

    View m_view;
    float m_swayTime = 0.0f;
};
