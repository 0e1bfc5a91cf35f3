// Draws the two fighters in touch with each other: while they play clips for two, and where one strikes the other. Only
// the drawing sees it: before and after, they stand as the step left them.
#pragma once

#include "engine/base/Event.h"
#include "engine/base/Math.h"
#include "engine/scene/Component.h"
#include "fight/presentation/Blows.h"

#include <array>
#include <vector>

class Clip;

class HoldKeeper final : public Component
{
public:
    struct Course // of a clip, as far as a step has brought it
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
    void Remember(const SceneObject& figure);

    std::vector<Bent> m_bent;
    std::array<Course, 2> m_before; // the last step
    std::array<Lunge, 2> m_lunges;
    Connection m_step, m_draw, m_drawn;
};
