/*
 * Draws a mesh whose vertices follow bones in the scene. AddTo has ReadBones store the matrices,
 * flex amounts and bounds, then passes this object along in the draw item. BoneRows, Flexed,
 * Center and Radius therefore show the state of the last AddTo, while ToWorld, FlexNow and
 * WorldBounds calculate from the present pose.
 */
#include "engine/render/models/SkinnedMesh.h"

#include "engine/base/Fields.h"
#include "engine/scene/SceneObject.h"

#include <algorithm>
#include <cmath>

Quat TurnShare::Of(Quat turn) const
{
    const float angle =
        AngleBetween(0.0f, Degrees(2.0f * std::atan2(glm::dot(Vec3(turn.x, turn.y, turn.z), along), turn.w)));
    // Taking the twist about the limb out of the turn leaves the swing alone.
    const Quat none(1.0f, 0.0f, 0.0f, 0.0f), swung = turn * glm::angleAxis(Radians(-angle), along);
    // Half a turn may have come from either side. So that the joint doesn't leap, it takes less and less of the last
    // degrees before that.
    constexpr float half = 180.0f, last = 45.0f;
    // With a twist of 0.5, 90 degrees give 45, but 170 give only 85 * 10/45 = 19, and 180 give 0
    // from either side.
    const float taken = angle * twist * std::min((half - std::abs(angle)) / last, 1.0f);
    return glm::slerp(none, swung, swing) * glm::angleAxis(Radians(taken), along);
}

void SkinnedMesh::Describe(Fields& f)
{
    MeshRenderer::Describe(f);
    MEMBERS(f, skin, bones, floorHeight);
    SKIPPED(f, m_boneRows, m_flexed, m_center, m_radius);
}

void SkinnedMesh::AddTo(SceneView& view)
{
    if (!skin || !mesh || bones.size() != skin->meshToJoint.size()) return;
    ReadBones();
    DrawItem item;
    item.skin = this;
    AddParts(view, item);
}

Mat4 SkinnedMesh::ToWorld(size_t joint) const
{
    const SceneObject* bone = bones[joint].Get();
    if (!bone) return Object().LocalToWorld() * skin->meshToJoint[joint];
    const TurnShare& share = skin->shares[joint];
    if (share.along == Vec3(0.0f)) return bone->LocalToWorld() * skin->meshToJoint[joint];
    const Quat turn = bone->LocalRotation();
    // The bone's matrix already contains its full turn, so that is undone before the share is
    // applied.
    return bone->LocalToWorld() * glm::mat4_cast(glm::inverse(turn) * share.Of(turn)) * skin->meshToJoint[joint];
}

Flex::Amounts SkinnedMesh::FlexNow() const
{
    Flex::Amounts amounts{};
    for (size_t limb = 0; skin && limb < skin->limbs.size(); ++limb) {
        const FlexLimb& own = skin->limbs[limb];
        const SceneObject* joint = bones[own.bone].Get();
        // Four amounts fill one vector: number 6 is component 2 of vector 1. A missing bone leaves
        // zeros.
        for (size_t change = 0; joint && change < Flex::changes; ++change)
            amounts[(limb * Flex::changes + change) / 4][static_cast<int>(change % 4)] =
                own.AmountOf(change, joint->LocalRotation());
    }
    return amounts;
}

void SkinnedMesh::ReadBones()
{
    m_flexed = FlexNow();
    m_boneRows.resize(bones.size() * 3);
    for (size_t i = 0; i < bones.size(); ++i) {
        const Mat4 toWorld = ToWorld(i);
        // The fourth row of such a matrix is 0, 0, 0, 1 and isn't stored. The library indexes by
        // column first.
        for (int row = 0; row < 3; ++row)
            m_boneRows[i * 3 + static_cast<size_t>(row)] = {toWorld[0][row], toWorld[1][row], toWorld[2][row],
                                                            toWorld[3][row]};
    }
    Bounds bounds = WorldBounds();
    m_center = bounds.center;
    m_radius = bounds.Radius();
}

Bounds SkinnedMesh::WorldBounds() const
{
    constexpr float fleshMetres = 0.2f; // how far the mesh may reach beyond its joints
    if (bones.empty()) return MeshRenderer::WorldBounds();
    Vec3 lowest(1e9f), highest(-1e9f);
    for (const Ref<SceneObject>& bone : bones) {
        // A missing bone counts as the object's own place, matching the fallback in ToWorld.
        Vec3 place = bone ? bone->Position() : Object().Position();
        lowest = glm::min(lowest, place);
        highest = glm::max(highest, place);
    }
    return {(lowest + highest) * 0.5f, (highest - lowest) * 0.5f + fleshMetres};
}
