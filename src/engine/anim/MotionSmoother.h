// Draws an object and all below it between its last two fixed steps, so that motion looks even at every frame rate.
// Only the drawing sees it: before and after, everything stands where the step left it.
#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"

#include <vector>

class MotionSmoother final : public Component
{
public:
    /// After a leap: nothing is drawn between the old place and the new one.
    void Snap() { m_before.clear(); }

    void Describe(Fields& f) override;
    void OnActivated() override;
    void OnDeactivated() override;

private:
    struct Moment
    {
        Ref<SceneObject> object;
        const SceneObject* parent;
        Pose pose;
    };
    void Remember(SceneObject& object);
    void Smooth();
    void PutBack();

    std::vector<Moment> m_before; // the last fixed step, depth first
    std::vector<Moment> m_true;   // while drawing
    Connection m_step, m_draw, m_drawn;
};
