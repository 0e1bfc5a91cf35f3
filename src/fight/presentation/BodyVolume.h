// The volume of a figure in its present pose: a capsule for each bone. Limbs and heads are kept out of it when fighters
// are drawn.
#pragma once

#include "engine/base/Math.h"
#include "engine/base/Ref.h"

#include <vector>

class SceneObject;

/// A line with a radius: contains everything that is nearer to the line than the radius.
struct Capsule
{
    Vec3 from, to;
    float radius;
    bool isLimb; // whether the bone belongs to an arm or a leg, not to trunk, neck or head
    // Trunks are wider than they are deep: this points to the left, and is as long as their skin is beyond the radius
    // there.
    Vec3 broad{0.0f};

    /// How deep the point is inside; negative outside.
    float DepthOf(Vec3 point) const { return radius - glm::length(WayTo(point)); }
    /// The way from the bone to the point.
    Vec3 WayTo(Vec3 point) const;
    /// How far the skin is from the bone on this way, also at the sides of a broad trunk.
    float ThicknessOn(Vec3 way) const;
};
using Capsules = std::vector<Capsule>;

/// The way that a ball with this middle and radius must move to be outside the trunk, neck and head.
Vec3 WayOut(Vec3 middle, float radius, const Capsules& body);

/// The middle of the skull, seen from the head's joint.
inline constexpr Vec3 skullMiddle{0.0f, 0.1f, 0.0f};

/// The top of the figure's hair or hat.
Vec3 TopOf(const SceneObject& figure);

class BodyVolume
{
public:
    /// Finds the bones if the figure is another one than before.
    void BelongTo(SceneObject& figure);
    Capsules Now() const;
    /// What moves with the hips and chest: trunk, neck, head and the upper halves of the thighs.
    Capsules Trunk() const;
    SceneObject& Figure() const { return *m_figure; }

private:
    struct Bone
    {
        Ref<SceneObject> joint;
        Capsule flesh; // the volume around the bone; its ends are relative to the joint
        bool isInTrunk;
        Capsule Now() const;
    };
    Ref<SceneObject> m_figure;
    std::vector<Bone> m_bones;
};
