// Poses a figure's joints: blends samples of clips, then writes the result to the objects with the joints' names. Owned
// by the component that animates the figure.
#pragma once

#include "engine/anim/Clip.h"
#include "engine/base/Ref.h"

struct ClipSample
{
    const Clip& clip;
    float place = 0.0f; // 0 is the clip's beginning, 1 its end
    bool isMirrored = false;
    bool isRootHeld = false; // true: the pose leaves out how far the clip moves the whole figure
};

class Poser
{
public:
    /// Finds the joints below the object.
    void Bind(SceneObject& object, std::shared_ptr<const Skeleton> skeleton);
    bool IsBound() const { return m_skeleton != nullptr; }

    /// Resets the joints to the rest pose, except those that no clip has moved yet, which other code may move.
    void Begin();
    /// Blends the pose of a clip into that of the figure. With a mask, only the joints that are set in it change.
    void BlendIn(const ClipSample& sample, float weight, const std::vector<uint8_t>* mask = nullptr);
    void Write();
    /// Writes the rest pose of all joints, even of those that no clip has moved yet.
    void WriteRest();

    /// A mask with the named joints and all below them; with every joint if no name is given.
    std::vector<uint8_t> MaskOf(const std::vector<std::string>& names) const;
    /// How much farther this figure travels than the one for which the clip was made.
    float TravelScaleOf(const Clip& clip) const;

private:
    struct JointPose
    {
        Quat rotation{1.0f, 0.0f, 0.0f, 0.0f};
        Vec3 position{0.0f};
    };
    struct Binding // the skeleton's joint for each joint of a clip; shared by clips with the same joints
    {
        std::shared_ptr<const Joints> joints;
        std::vector<int> places;
    };
    float SizeFor(const Clip& clip) const;
    const std::vector<int>& PlacesOf(const Clip& clip);
    void Sample(const ClipSample& sample, std::vector<JointPose>& into);

    std::shared_ptr<const Skeleton> m_skeleton;
    std::vector<Ref<SceneObject>> m_objects;
    std::vector<Binding> m_bindings;
    std::vector<uint8_t> m_isTurned; // for each joint, whether any clip has turned it so far
    std::vector<uint8_t> m_isMoved;
    std::vector<JointPose> m_rest, m_pose, m_sample;
};
