/*
 * Lays a clip's pose over the one that a figure already has, joint by joint. BelongTo comes first,
 * since it binds the poser and fills the list of joints. Noted poses have the order of that list,
 * so they fit only the layer that has read them.
 */
#include "fight/presentation/ClipLayer.h"

#include "engine/scene/SceneObject.h"

#include <algorithm>
#include <cmath>

bool ClipLayer::BelongTo(SceneObject& figure, const std::shared_ptr<const Skeleton>& skeleton)
{
    // For another figure, everything is dropped, also the kept pose, whose entries belong to the
    // old joints.
    if (m_figure == &figure) return false;
    *this = {};
    m_figure = &figure;
    if (!skeleton) return true;
    m_poser.Bind(figure, skeleton);
    for (const Joint& joint : skeleton->AllJoints())
        if (SceneObject* object = figure.FindDeep(joint.name)) m_joints.emplace_back(object);
    return true;
}

void ClipLayer::BlendTowards(const Clip& clip, float place, bool isMirrored, float share)
{
    if (!m_poser.IsBound() || share <= 0.0f) return;
    // Must come before Write, which overwrites the joints; the blend below and the root need the
    // old pose.
    Read(m_before);
    m_poser.Begin();
    m_poser.BlendIn({.clip = clip, .place = place, .isMirrored = isMirrored, .isRootHeld = true}, 1.0f);
    m_poser.Write();
    for (size_t i = 0; i < m_joints.size(); ++i) {
        SceneObject& joint = *m_joints[i];
        if (joint.Name() == "Root")
            joint.SetLocalPose(m_before[i]); // the figure's root stays where the fight has moved it
        else if (share < 1.0f)
            joint.SetLocalPose(Blend(m_before[i], joint.LocalPose(), share));
    }
}

void ClipLayer::StorePose() { Read(m_kept); }

float ClipLayer::TurnFromKept() const
{
    const auto hips = std::ranges::find(m_joints, "Hips", [](const Ref<SceneObject>& joint) { return joint->Name(); });
    const auto index = static_cast<size_t>(hips - m_joints.begin());
    // Also covers missing hips, whose index is the number of joints, and a pose that hasn't been
    // kept yet.
    if (index >= m_kept.size()) return 0.0f;
    // A rotation and its negative are the same turn, hence the absolute value. For a turn of 60
    // degrees, the product is cos 30°, and the angle is doubled below. The limit of 1 keeps
    // rounding errors out of acos.
    const float same = std::abs(glm::dot(m_kept[index].rotation, (*hips)->LocalRotation()));
    return 2.0f * std::acos(std::min(same, 1.0f));
}

void ClipLayer::TurnTo(const std::vector<Pose>& poses, float share)
{
    for (size_t i = 0; i < poses.size(); ++i)
        if (SceneObject& joint = *m_joints[i]; joint.Name() != "Root")
            joint.SetLocalPose(Blend(joint.LocalPose(), poses[i], share));
}

void ClipLayer::Read(std::vector<Pose>& poses) const
{
    poses.clear();
    for (const Ref<SceneObject>& joint : m_joints) poses.push_back(joint->LocalPose());
}
