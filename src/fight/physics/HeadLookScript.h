// Turns a fighter's head to a place, after his clip has posed him. Only seen: no fight depends on it, so the clip's
// pose comes back before the next step reads his bones.
#pragma once

#include "engine/scene/Component.h"
#include "fight/engine/HeadLook.h"

class HeadLookScript : public Component
{
public:
    Ref<SceneObject> rootNode; // in whose space the two below are; its own object where there is none
    std::vector<BendingSegment> segments;
    std::vector<NonAffectedJoints> nonAffectedJoints;
    Vec3 headLookVector{0.0f, 0.0f, 1.0f};
    Vec3 headUpVector{0.0f, 1.0f, 0.0f};
    Vec3 target{0.0f};
    float effect = 1.0f;
    bool overrideAnimation = false; // bends the pose that he began with, not that of his clip

    /// Before anything of the fight looks at his bones.
    void Undo();

    void OnStarted() override;
    void OnLateFrame() override;
    void OnDeactivated() override { Undo(); }
    void Describe(Fields& f) override;

private:
    struct BentBone
    {
        Ref<SceneObject> bone;
        Quat before{1.0f, 0.0f, 0.0f, 0.0f};
        Quat after{1.0f, 0.0f, 0.0f, 0.0f};
    };

    void Turn(SceneObject& bone, Quat rotation);
    void Bend(BendingSegment& segment);

    std::vector<BentBone> m_bent; // since the last step
};
