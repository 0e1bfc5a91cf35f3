// The picture of a fight on a ladder. It shows the climber's hands, the prize above them, and the opponent's head
// below. With each kick from the ladder, the camera comes closer to these, and goes round the ladder to another side.
#pragma once

#include "engine/base/Math.h"

#include <array>

class Camera;
class ControlsScript;
class SceneObject;

class LadderView
{
public:
    /// Call once a picture, with the camera where it would be drawn otherwise.
    void ComeCloser(Camera& camera, const std::array<const ControlsScript*, 2>& fighters, bool hasCut, float seconds);

private:
    void GoRound(SceneObject& camera, Vec3 ladder, int kicks, bool isNew, float seconds);

    float m_share = 0.0f; // how far the camera has come closer, from 0 to 1
    float m_shareSpeed = 0.0f;
    float m_side = 0.0f, m_sideSpeed = 0.0f; // how far it has gone round the ladder, in degrees, and how fast
    Vec3 m_aim{0.0f}, m_aimSpeed{0.0f}; // slopes of the picture's middle, to the right and up, and of half its height
};
