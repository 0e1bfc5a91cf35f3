// Keeps the fighters in the drawn picture. Moves were filmed with one pair of figures; with other pairs, the camera may
// come too close to a body, or leave a head behind the health bars. Then the picture is drawn from farther back, or
// from a little aside. The picture also shakes where a body lands. The fight isn't affected: after drawing, the camera
// returns to where the step left it.
#pragma once

#include "engine/base/Event.h"
#include "engine/base/Math.h"
#include "engine/scene/Component.h"
#include "fight/presentation/BodyVolume.h"
#include "fight/presentation/DrawnPoses.h"

#include <array>

class Camera;
class ControlsScript;

class ViewKeeper final : public Component
{
public:
    void Describe(Fields& f) override;
    void OnDeactivated() override;
    void OnLateFrame() override;
    /// Shakes the picture as this fighter bends the mat by so many metres; more if the fighter is heavy.
    static void FeelFall(const ControlsScript& fighter, float dent);

private:
    void Move();
    float JoltNow() const;
    bool HasCut(const Camera& camera);

    std::array<BodyVolume, 2> m_bodies;
    // offset of the drawn camera to the right, up and back, and the speed at which this offset changes
    Vec3 m_offset{0.0f}, m_speed{0.0f};
    Vec3 m_place{0.0f}, m_ahead{0.0f}; // the camera's place and direction in the last frame
    // by how many metres the last landing body shakes the camera up and down, and the seconds since it landed
    float m_jolt = 0.0f, m_joltSeconds = 0.0f;
    DrawnPoses m_pose; // the camera's pose, which is put back after drawing
    Connection m_draw, m_afterwards;
};
