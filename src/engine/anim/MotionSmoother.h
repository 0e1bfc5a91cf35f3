// Draws an object and everything below it between their poses of the last two fixed steps, so that motion looks even at
// every frame rate. Only drawing is affected: from OnLateFrame until the picture is drawn, all parts have the poses in
// which they are drawn; then they return to those of the last step. Parts that other code has moved since that step are
// drawn where they are, and so is a figure that has leapt.
#pragma once

#include "engine/base/Event.h"
#include "engine/base/Math.h"
#include "engine/scene/Component.h"

#include <vector>

class MotionSmoother final : public Component
{
public:
    // Between BeginCut and EndCut, the figure may change its pose abruptly. The drawing glides from the old pose to the
    // new one.
    void BeginCut();
    void EndCut();
    /// Glides from the pose of another figure with the same joints, which was drawn in this one's place until now.
    void GlideFrom(const SceneObject& other, float seconds);
    /// Shows the true pose at once, without gliding to it.
    void EndGlide() { m_glideSecondsLeft = 0.0f; }

    int ExecutionOrder() const override { return -1; } // runs before components that follow the figure
    void OnActivated() override;
    void OnDeactivated() override;
    void OnLateFrame() override;
    void Describe(Fields& f) override;

private:
    struct Glide // an offset from the true pose that fades away
    {
        Quat turn{1.0f, 0.0f, 0.0f, 0.0f};
        Vec3 shift{0.0f};
    };
    struct Part
    {
        Ref<SceneObject> object;
        const SceneObject* parent;
        int above;     // index of the parent's entry in the list of parts; -1 for the topmost part
        Pose step;     // pose after the last step
        Pose from, to; // the poses of the last two steps, as they are drawn
        Glide glide;
        Pose cut;                    // the pose in which the part was drawn before BeginCut
        bool isCutAfterStep = false; // whether the part still had the pose of the last step when BeginCut was called
        bool isDrawn = false;
    };
    void StoreStep();
    void Add(SceneObject& object, int above);
    const Part* Before(const SceneObject& object) const;
    Pose Seen(const Part& part, Pose pose) const;
    Pose BodyPose() const;
    bool HasLeapt();
    void PutBack();

    // all parts of the figure, parents first: after the last step, and after the step before it
    std::vector<Part> m_parts, m_before;
    Pose m_body; // the object's own pose, relative to its parent
    float m_glideSeconds = 0.0f, m_glideSecondsLeft = 0.0f;
    int m_leftInFrame = -1;
    Connection m_stepped, m_drawn;
};
