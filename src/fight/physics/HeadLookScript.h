// Turns a fighter's head to a place, after the clip has posed it. It is only for drawing: the clip's pose is restored
// before the next step reads the bones.
#pragma once

#include "engine/scene/Component.h"
#include "fight/engine/HeadLook.h"

class HeadLookScript : public Component
{
public:
    Ref<SceneObject> rootNode; // the space of the two vectors below; null: that of its own object
    std::vector<BendingSegment> segments;
    std::vector<NonAffectedJoints> nonAffectedJoints;
    Vec3 headLookVector{0.0f, 0.0f, 1.0f};
    Vec3 headUpVector{0.0f, 1.0f, 0.0f};
    Vec3 target{0.0f};
    float effect = 1.0f;
    bool overrideAnimation = false; // bends the initial pose instead of the clip's pose

    /// Puts the bones back into the clip's pose. Must be called before the fight reads them.
    void Undo();

    void OnActivated() override;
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

    std::vector<BentBone> m_bent; // bones that were bent since the last step
};
