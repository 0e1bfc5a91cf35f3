/*
 * Bends chains of bones so that a fighter looks at a target, on top of the pose that the clip
 * gave. At the start each chain's resting directions are measured in the space of its parent. Each
 * late frame first takes back the previous bends, then lets the chains' angles follow the target,
 * and finally turns the listed joints back towards their former directions. All turns go through
 * one method that records them, so that they can be undone before the fight reads the bones.
 */
#include "fight/physics/HeadLookScript.h"

#include "engine/base/Fields.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Time.h"

#include <glm/gtx/quaternion.hpp>

#include <algorithm>
#include <cmath>

namespace {

constexpr Quat straight{1.0f, 0.0f, 0.0f, 0.0f};
// Share of the gap that the upright direction closes per second: in a frame of 1/60 second it
// closes 5/60, about 8 percent.
constexpr float upPace = 5.0f;
// Vectors up to this length count as having no direction, which avoids dividing by almost zero.
constexpr float shortest = 1e-5f;

Vec3 Normalized(Vec3 way)
{
    const float length = glm::length(way);
    return length > shortest ? way / length : Vec3(0.0f);
}

// Removes the part of a direction that runs along the axis. The axis needn't have length 1, since
// the share is divided by its square: (1, 2, 0) across (0, 2, 0) gives (1, 0, 0). A zero axis
// leaves the direction as it is.
Vec3 PartAcrossAxis(Vec3 way, Vec3 axis)
{
    const float square = glm::dot(axis, axis);
    return square > 0.0f ? way - axis * (glm::dot(way, axis) / square) : way;
}

/// Degrees from one direction to the other, around the axis.
float AngleAroundAxis(Vec3 from, Vec3 to, Vec3 axis)
{
    from = Normalized(PartAcrossAxis(from, axis));
    to = Normalized(PartAcrossAxis(to, axis));
    // Rounding can push the product of two unit vectors slightly past 1, for which acos has no
    // result, hence the clamp.
    const float angle = Degrees(std::acos(std::clamp(glm::dot(from, to), -1.0f, 1.0f)));
    return glm::dot(axis, glm::cross(from, to)) < 0.0f ? -angle : angle;
}

/// The part of an angle that is left for the bones after the eyes have turned.
float BentAngle(float angle, const BendingSegment& segment)
{
    const float size = std::abs(angle), beyond = std::max(0.0f, size - segment.thresholdAngleDifference);
    // The larger of two demands wins: the damped angle beyond the threshold, or what is needed to
    // leave at most maxAngleDifference to the eyes. With a threshold of 10, a multiplier of 0.5
    // and a maximum difference of 30, an angle of 20 bends by 5, but one of 60 bends by 30 instead
    // of 25.
    const float bending = std::max(std::abs(beyond * segment.bendingMultiplier), size - segment.maxAngleDifference);
    // The size above is without sign, so the direction is put back here. A negative multiplier
    // bends away from the target.
    const float side = (angle < 0.0f ? -1.0f : 1.0f) * (segment.bendingMultiplier < 0.0f ? -1.0f : 1.0f);
    return std::clamp(side * bending, -segment.maxBendingAngle, segment.maxBendingAngle);
}

Quat ParentRotation(const BendingSegment& segment)
{
    const SceneObject* parent = segment.firstTransform->Parent();
    return parent ? parent->Rotation() : straight;
}

/// Calls `what` for each bone, from the last of the chain to the first.
template <class Do> void ForChain(const BendingSegment& segment, Do what)
{
    SceneObject* bone = segment.lastTransform.Get();
    // The index falls from chainLength - 1 to 0, so index 0 belongs to the first bone and matches
    // origRotations.
    for (int i = segment.chainLength; bone && i-- > 0; bone = bone->Parent()) what(*bone, static_cast<size_t>(i));
}

void Measure(BendingSegment& segment, Vec3 look, Vec3 up)
{
    // Directions are kept in the parent's space, so they stay valid when the body turns.
    const Quat toParent = glm::inverse(ParentRotation(segment));
    segment.referenceLookDir = toParent * look;
    segment.dirUp = segment.referenceUpDir = toParent * up;
    segment.angleH = segment.angleV = 0.0f;
    segment.chainLength = 1;
    // Counts both ends: a head directly below a neck makes a chain of 2. If the first bone isn't
    // an ancestor of the last, counting ends at the top of the tree.
    for (const SceneObject* bone = segment.lastTransform.Get(); bone != segment.firstTransform.Get() && bone->Parent();
         bone = bone->Parent())
        ++segment.chainLength;
    segment.origRotations.resize(static_cast<size_t>(segment.chainLength));
    ForChain(segment, [&](SceneObject& bone, size_t i) { segment.origRotations[i] = bone.LocalRotation(); });
}

void FollowAngles(BendingSegment& segment, Vec3 goal)
{
    const Vec3 up = segment.referenceUpDir, flat = PartAcrossAxis(goal, up);
    // The clamp keeps a long frame from carrying the angles past their goal.
    const float share = std::clamp(Time::Delta() * segment.responsiveness, 0.0f, 1.0f);
    const float h = BentAngle(AngleAroundAxis(segment.referenceLookDir, goal, up), segment);
    // The axis points sideways, so a goal above the horizontal gives a negative angle. FollowTurn
    // builds its axis in the same way and relies on this sign.
    const float v = BentAngle(AngleAroundAxis(flat, goal, glm::cross(up, goal)), segment);
    segment.angleH = glm::mix(segment.angleH, h, share);
    segment.angleV = glm::mix(segment.angleV, v, share);
}

/// Lets the chain's upright direction follow, and returns the turn of the whole chain, in its parent's space.
Quat FollowTurn(BendingSegment& segment)
{
    const Vec3 up = segment.referenceUpDir, ahead = segment.referenceLookDir;
    // The vertical turn comes first, because its axis is built from the resting direction; the
    // turn around the upright axis then carries the result sideways.
    const Vec3 look = glm::angleAxis(Radians(segment.angleH), up) *
                      (glm::angleAxis(Radians(segment.angleV), Normalized(glm::cross(up, ahead))) * ahead);
    const float share = std::clamp(Time::Delta() * upPace, 0.0f, 1.0f);
    segment.dirUp =
        Normalized(PartAcrossAxis(glm::mix(segment.dirUp, Normalized(PartAcrossAxis(up, look)), share), look));
    // Undoes the resting orientation before applying the new one, so a chain that looks straight
    // ahead and upright isn't turned at all.
    return TurnTowards(look, segment.dirUp) * glm::inverse(TurnTowards(ahead, up));
}

// A joint without children yields zero, which makes OnLateFrame leave it alone.
Vec3 WayToChild(const SceneObject& joint)
{
    return joint.ChildCount() > 0 ? joint.Child(0).Position() - joint.Position() : Vec3(0.0f);
}

}

/// Lets the head turn to the opponent from where the clip has it, instead of jumping to where it looked last.
void HeadLookScript::OnActivated()
{
    for (BendingSegment& segment : segments) segment.angleH = segment.angleV = 0.0f;
}

void HeadLookScript::OnStarted()
{
    if (!rootNode) rootNode = Object();
    // Entries without a bone must go before measuring, since the later code uses these bones
    // without checking them.
    std::erase_if(segments, [](const BendingSegment& segment) { return !segment.firstTransform; });
    std::erase_if(nonAffectedJoints, [](const NonAffectedJoints& joint) { return !joint.joint; });
    const Quat root = rootNode->Rotation();
    for (BendingSegment& segment : segments)
        Measure(segment, root * Normalized(headLookVector), root * Normalized(headUpVector));
}

void HeadLookScript::OnLateFrame()
{
    // Without this, a bone that the clip doesn't pose in this frame would be bent again on top of
    // the last bend.
    Undo();
    if (Time::Delta() <= 0.0f) return;
    std::vector<Vec3> ways;
    // The directions must be taken before any chain bends. They share their index with
    // nonAffectedJoints.
    for (const NonAffectedJoints& joint : nonAffectedJoints) ways.push_back(WayToChild(*joint.joint));
    for (BendingSegment& segment : segments) Bend(segment);
    for (size_t i = 0; i < ways.size(); ++i) {
        const NonAffectedJoints& joint = nonAffectedJoints[i];
        // An effect of 1 gives the joint its direction from before the bending, and 0 leaves it as
        // the chains carried it.
        const Vec3 now = WayToChild(*joint.joint), wanted = glm::mix(now, ways[i], joint.effect);
        if (glm::length(now) > shortest && glm::length(wanted) > shortest)
            Turn(*joint.joint, glm::rotation(Normalized(now), Normalized(wanted)) * joint.joint->Rotation());
    }
}

void HeadLookScript::Bend(BendingSegment& segment)
{
    if (overrideAnimation)
        ForChain(segment, [&](SceneObject& bone, size_t i) {
            const SceneObject* parent = bone.Parent();
            Turn(bone, (parent ? parent->Rotation() : straight) * segment.origRotations[i]);
        });
    const Quat parent = ParentRotation(segment);
    FollowAngles(segment, glm::inverse(parent) * Normalized(target - segment.lastTransform->Position()));
    // Converts the turn from the parent's space to the world's, in which the bones are turned
    // below.
    const Quat whole = parent * FollowTurn(segment) * glm::inverse(parent);
    // Each bone gets an equal share, and turning a bone carries those below it along. For a turn
    // of 30 degrees, an effect of 1 and two bones, each adds 15, and the last ends at 30.
    const Quat part = glm::slerp(straight, whole, effect / static_cast<float>(segment.chainLength));
    ForChain(segment, [&](SceneObject& bone, size_t) { Turn(bone, part * bone.Rotation()); });
}

void HeadLookScript::Turn(SceneObject& bone, Quat rotation)
{
    const Quat before = bone.LocalRotation();
    bone.SetRotation(rotation);
    // The rotation is read back from the bone, so that Undo can test for exact equality.
    m_bent.push_back({bone, before, bone.LocalRotation()});
}

/// Restores the bones, except those that other code has posed since.
void HeadLookScript::Undo()
{
    // Goes backwards because a bone can be recorded several times in a frame; the oldest entry,
    // with the clip's pose, must be restored last.
    for (auto bent = m_bent.rbegin(); bent != m_bent.rend(); ++bent)
        if (bent->bone && bent->bone->LocalRotation() == bent->after) bent->bone->SetLocalRotation(bent->before);
    m_bent.clear();
}

void HeadLookScript::Describe(Fields& f)
{
    MEMBERS(f, segments, nonAffectedJoints, target, effect, overrideAnimation);
    SKIPPED(f, rootNode, headLookVector, headUpVector, m_bent);
}
