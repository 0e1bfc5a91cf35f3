// Draws an object and all below it between its last two fixed steps, so that motion looks even at every frame rate.
// Only the picture sees it: from the late frame on, everything stands where it is drawn, and then again where the step
// left it. What somebody has moved since the step is drawn as it is, and so is a figure that has leapt.
#pragma once

#include "engine/base/Event.h"
#include "engine/base/Math.h"
#include "engine/scene/Component.h"

#include <vector>

class MotionSmoother final : public Component
{
public:
    // Between the two, the figure changes from one pose to another in no time. The drawing glides over it.
    void BeginCut();
    void EndCut();
    /// Until now he was drawn as another figure with the same joints: the drawing glides over from that one.
    void GlideFrom(const SceneObject& other, float seconds);
    /// What comes now is to be seen at once.
    void EndGlide() { m_glideSecondsLeft = 0.0f; }

    int ExecutionOrder() const override { return -1; } // before whoever follows the figure
    void OnActivated() override;
    void OnDeactivated() override;
    void OnLateFrame() override;
    void Describe(Fields& f) override;

private:
    struct Glide // what is drawn beside the true pose, fading away
    {
        Quat turn{1.0f, 0.0f, 0.0f, 0.0f};
        Vec3 shift{0.0f};
    };
    struct Part
    {
        Ref<SceneObject> object;
        const SceneObject* parent;
        int above;     // the part that it hangs on; -1 for the first
        Pose step;     // where the last step left it
        Pose from, to; // as the last two steps are drawn
        Glide glide;
        Pose cut;                    // as drawn before a cut
        bool isCutAfterStep = false; // rather than within the next one
        bool isDrawn = false;
    };
    void TakeStep();
    void Add(SceneObject& object, int above);
    const Part* Before(const SceneObject& object) const;
    Pose Seen(const Part& part, Pose pose) const;
    Pose BodyPose() const;
    bool HasLeapt();
    void PutBack();

    std::vector<Part> m_parts, m_before; // depth first, after the last step and the one before it
    Pose m_body;                         // beside the object's parent
    float m_glideSeconds = 0.0f, m_glideSecondsLeft = 0.0f;
    int m_leftInFrame = -1;
    Connection m_stepped, m_drawn;
};
