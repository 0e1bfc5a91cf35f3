/*
 * Keeps one capsule per bone in coordinates of its joint and places them in the world on request.
 * BelongTo must have run for the figure before Now or Trunk gives anything; these read the joints
 * anew at each call, so their result holds only for the pose at that moment. WayOut works on such
 * a placed list and ignores the limbs in it.
 */
#include "fight/presentation/BodyVolume.h"

#include "engine/scene/SceneObject.h"
#include "fight/presentation/SkinSpots.h"

#include <algorithm>

Vec3 Capsule::WayTo(Vec3 point) const
{
    const Vec3 bone = to - from;
    // The clamped share of the bone's length makes the ends round. The lower bound avoids a
    // division by zero if both ends coincide, which leaves a ball.
    const float along = glm::dot(point - from, bone) / std::max(glm::dot(bone, bone), 1e-6f);
    return point - from - bone * std::clamp(along, 0.0f, 1.0f);
}

float Capsule::ThicknessOn(Vec3 way) const
{
    const float width = glm::length(broad), aside = glm::dot(way, broad);
    // Adds the length of `broad` times the squared cosine of the angle between it and the way.
    // With radius 0.12 and a `broad` of 0.05, this gives 0.17 straight to the side, 0.145 at 45
    // degrees and 0.12 to the front. The length of `way` doesn't matter.
    return radius + aside * aside / std::max(width * glm::dot(way, way), 1e-6f);
}

Vec3 WayOut(Vec3 middle, float radius, const Capsules& body)
{
    Vec3 moved(0.0f);
    for (const Capsule& part : body) {
        if (part.isLimb) continue;
        // Starts from where the earlier parts have already pushed the ball, so the order of the
        // capsules can affect the result.
        const Vec3 way = part.WayTo(middle + moved);
        const float length = std::max(glm::length(way), 0.01f), depth = part.radius + radius - length;
        // With radii of 0.15 and 0.05 and a distance of 0.12, the depth is 0.08, and the ball
        // moves until it is 0.2 from the bone.
        if (depth > 0.0f) moved += way * (depth / length);
    }
    return moved;
}

Vec3 TopOf(const SceneObject& figure)
{
    const SceneObject* tip = figure.FindDeep("HatTip"); // of a tall hat; its child is at the end
    return tip ? tip->Child(0).Position() : SkinSpots::PlaceOn(figure, "Head.top");
}

/// How far the skin of a part of the trunk is beyond its radius at the left side.
static Vec3 BroadnessOf(const SceneObject& figure, const SkinSpots::Flesh& flesh)
{
    if (flesh.joint != "Hips" && flesh.joint != "Spine" && flesh.joint != "Chest") return Vec3(0.0f);
    const float halfWidth = std::abs(SkinSpots::PlaceOn(SkinSpots::Of(figure), flesh.joint + ".left").x);
    return {std::max(halfWidth - flesh.radius, 0.0f), 0.0f, 0.0f};
}

void BodyVolume::BelongTo(SceneObject& figure)
{
    if (m_figure == &figure) return;
    m_figure = &figure;
    m_bones.clear();
    for (const SkinSpots::Flesh& flesh : SkinSpots::FleshOf(figure)) {
        // Shoulders count as trunk although their names end with a side, too.
        const bool isLimb =
            (flesh.joint.ends_with('L') || flesh.joint.ends_with('R')) && !flesh.joint.starts_with("Shoulder");
        // the upper half of a bone comes first
        const bool isUpperHalf = m_bones.empty() || m_bones.back().joint->Name() != flesh.joint;
        if (SceneObject* joint = figure.FindDeep(flesh.joint))
            m_bones.push_back({*joint,
                               {flesh.from, flesh.to, flesh.radius, isLimb, BroadnessOf(figure, flesh)},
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
    // `broad` is a direction, so it is only turned with the joint, while the ends are also moved.
    return {joint->ToWorld(flesh.from), joint->ToWorld(flesh.to), flesh.radius, flesh.isLimb,
            joint->Rotation() * flesh.broad};
}
