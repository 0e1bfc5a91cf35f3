#include "fight/presentation/BodyVolume.h"

#include "engine/scene/SceneObject.h"
#include "fight/presentation/SkinSpots.h"

#include <algorithm>

Vec3 Capsule::WayTo(Vec3 point) const
{
    const Vec3 bone = to - from;
    const float along = glm::dot(point - from, bone) / std::max(glm::dot(bone, bone), 1e-6f);
    return point - from - bone * std::clamp(along, 0.0f, 1.0f);
}

Vec3 WayOut(Vec3 middle, float radius, const Capsules& body)
{
    Vec3 moved(0.0f);
    for (const Capsule& part : body) {
        if (part.isLimb) continue;
        const Vec3 way = part.WayTo(middle + moved);
        const float length = std::max(glm::length(way), 0.01f), depth = part.radius + radius - length;
        if (depth > 0.0f) moved += way * (depth / length);
    }
    return moved;
}

Vec3 TopOf(const SceneObject& figure)
{
    const SceneObject* tip = figure.FindDeep("HatTip"); // of a tall hat; its child is at the end
    return tip ? tip->Child(0).Position() : SkinSpots::PlaceOn(figure, "Head.top");
}

void BodyVolume::BelongTo(SceneObject& figure)
{
    if (m_figure == &figure) return;
    m_figure = &figure;
    m_bones.clear();
    for (const SkinSpots::Flesh& flesh : SkinSpots::FleshOf(figure)) {
        const bool isLimb =
            (flesh.joint.ends_with('L') || flesh.joint.ends_with('R')) && !flesh.joint.starts_with("Shoulder");
        // the upper half of a bone comes first
        const bool isUpperHalf = m_bones.empty() || m_bones.back().joint->Name() != flesh.joint;
        if (SceneObject* joint = figure.FindDeep(flesh.joint))
            m_bones.push_back({*joint,
                               {flesh.from, flesh.to, flesh.radius, isLimb},
                               !isLimb || (flesh.joint.starts_with("Thigh") && isUpperHalf)});
    }
}

Capsules BodyVolume::Now() const
{
    Capsules placed;
    for (const Bone& bone : m_bones) placed.push_back(bone.Now());
    return placed;
}

Capsules BodyVolume::Trunk() const
{
    Capsules placed;
    for (const Bone& bone : m_bones)
        if (bone.isInTrunk) placed.push_back(bone.Now());
    return placed;
}

Capsule BodyVolume::Bone::Now() const
{
    return {joint->ToWorld(flesh.from), joint->ToWorld(flesh.to), flesh.radius, flesh.isLimb};
}
