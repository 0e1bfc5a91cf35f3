// Bends the two fighters for drawing: while they wait, they stand in their own guards, and where they meet, they touch.
// The fight doesn't see it: afterwards they are as the step left them.
#pragma once

#include "engine/base/Event.h"
#include "engine/base/Math.h"
#include "engine/scene/Component.h"
#include "fight/presentation/DrawnGuard.h"
#include "fight/presentation/DrawnPair.h"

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

    std::vector<Bent> m_bent;
    std::array<Course, 2> m_before; // the clips at the last step
    DrawnPair m_pair;
    std::array<DrawnGuard, 2> m_guards;
    Connection m_step, m_draw, m_drawn;
};
