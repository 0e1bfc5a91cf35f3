// Draws the two fighters in touch with each other: while they play clips for two, and where one strikes the other. Only
// the drawing sees it: before and after, they stand as the step left them.
#pragma once

#include "engine/base/Event.h"
#include "engine/base/Math.h"
#include "engine/scene/Component.h"

#include <vector>

class HoldKeeper final : public Component
{
public:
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
    Connection m_draw, m_drawn;
};
