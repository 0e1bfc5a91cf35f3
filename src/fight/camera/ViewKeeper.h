// Keeps the fighters in the drawn picture. Moves were filmed with one pair of figures; with other pairs, the camera may
// come too close to a body, or leave a head behind the health bars. Then it is drawn farther back, or a little aside.
// It also shakes where a body lands. The fight doesn't see it: afterwards the camera is where the step left it.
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
    Vec3 m_offset{0.0f}, m_speed{0.0f};        // to the right, up and back, as the camera sees it
    Vec3 m_place{0.0f}, m_ahead{0.0f};         // of the camera itself, in the last frame
    float m_jolt = 0.0f, m_joltSeconds = 0.0f; // how far the last one goes, and how long ago it was
    DrawnPoses m_pose;                         // of the camera
    Connection m_draw, m_afterwards;
};
