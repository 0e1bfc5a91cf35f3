// Draws an object and all below it between its last two fixed steps, so that motion looks even at every frame rate.
// Only the drawing sees it: before and after, everything stands where the step left it.
#pragma once

#include "engine/base/Event.h"
#include "engine/base/Math.h"
#include "engine/scene/Component.h"

#include <vector>

class MotionSmoother final : public Component
{
public:
    /// After a leap: nothing is drawn between the old place and the new one.
    void Snap();
    // Between the two, the figure changes from one pose to another in no time. The drawing glides over it.
    void BeginCut();
    void EndCut();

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
    struct Glide // what is drawn beside the true pose, fading away
    {
        Ref<SceneObject> object;
        Quat turn;
        Vec3 shift;
    };
    static void Remember(SceneObject& object, std::vector<Moment>& into);
    void Smooth();
    void PutBack();
    float GlideWeight() const;
    void AddGlide(Moment& moment) const;

    std::vector<Moment> m_before; // the last fixed step, depth first
    std::vector<Moment> m_true;   // while drawing
    std::vector<Moment> m_cut;    // as drawn before the cut
    std::vector<Glide> m_glides;
    float m_glideSecondsLeft = 0.0f;
    Connection m_step, m_draw, m_drawn;
};
