// Poses a figure's joints: samples of clips are laid over one another, then written to the objects of that name.
// Owned by the component that animates the figure.
#pragma once

#include "engine/anim/Clip.h"
#include "engine/base/Ref.h"

struct ClipSample
{
    const Clip& clip;
    float place = 0.0f; // 0 is the clip's beginning, 1 its end
    bool isMirrored = false;
    bool isRootHeld = false; // the figure's travel is left out
};

class Poser
{
public:
    /// Finds the joints below the object.
    void Bind(SceneObject& object, std::shared_ptr<const Skeleton> skeleton);
    bool IsBound() const { return m_skeleton != nullptr; }

    /// Back to the rest pose, but for the joints that no clip has moved yet: those belong to others.
    void Begin();
    /// With a mask, only the joints that it has set.
    void Lay(const ClipSample& sample, float weight, const std::vector<uint8_t>* mask = nullptr);
    void Write();
    /// All in their rest pose, even those that no clip has moved yet.
    void WriteRest();

    /// Set for the named joints and all below them; for every joint when none is named.
    std::vector<uint8_t> MaskOf(const std::vector<std::string>& names) const;
    /// How much longer this figure's way is than that of the one the clip was made on.
    float TravelScaleOf(const Clip& clip) const;

private:
    struct JointPose
    {
        Quat rotation{1.0f, 0.0f, 0.0f, 0.0f};
        Vec3 position{0.0f};
    };
    struct Binding // of the clips with the same joints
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
    std::vector<uint8_t> m_isTurned; // by any clip so far
    std::vector<uint8_t> m_isMoved;
    std::vector<JointPose> m_rest, m_pose, m_sample;
};
