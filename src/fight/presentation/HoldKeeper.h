// Bends the two fighters for drawing so that they touch each other: in clips for two, and where one strikes the other.
// While they wait, they stand in their own guards.
// Heads rest on the mat and don't go through each other, and arms don't go through bodies.
// The fight doesn't see it: afterwards they are as the step left them.
#pragma once

#include "engine/base/Event.h"
#include "engine/base/Math.h"
#include "engine/scene/Component.h"
#include "fight/presentation/Blows.h"
#include "fight/presentation/DrawnArms.h"
#include "fight/presentation/DrawnGuard.h"
#include "fight/presentation/DrawnHead.h"
#include "fight/presentation/Holds.h"

#include <array>
#include <vector>

class HoldKeeper final : public Component
{
public:
    struct Course // a clip, and how far the last step has played it
    {
        const Clip* clip = nullptr;
        float place = 0.0f, weight = 1.0f;
    };
    void Describe(Fields& f) override;
    void OnActivated() override;
    void OnDeactivated() override;
    void OnLateFrame() override;

private:
    struct Bent
    {
        Ref<SceneObject> joint;
        Pose step, drawn;
    };
    void Bend();
    void PutBack();
    void Remember(SceneObject& joint);
    void BendNecks(const PlayedClip& one, const PlayedClip& other);
    void BendArms(const PlayedClip& one, const PlayedClip& other);

    std::vector<Bent> m_bent;
    std::array<Course, 2> m_before; // the clips at the last step
    HeadRoom m_headRoom;
    std::array<Lunge, 2> m_lunges;
    std::array<DrawnHead, 2> m_heads;
    std::array<BodyVolume, 2> m_bodies;
    std::array<DrawnArms, 2> m_arms;
    std::array<DrawnGuard, 2> m_guards;
    Connection m_step, m_draw, m_drawn;
};
