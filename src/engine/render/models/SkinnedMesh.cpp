#include "engine/render/models/SkinnedMesh.h"

#include "engine/base/Fields.h"
#include "engine/scene/SceneObject.h"

void SkinnedMesh::Describe(Fields& f)
{
    MeshRenderer::Describe(f);
    MEMBERS(f, skin, bones, floorHeight);
    SKIPPED(f, m_boneRows, m_center, m_radius);
}

void SkinnedMesh::AddTo(SceneView& view)
{
    if (!skin || !mesh || bones.size() != skin->meshToJoint.size()) return;
    ReadBones();
    DrawItem item;
    item.skin = this;
    AddParts(view, item);
}

void SkinnedMesh::ReadBones()
{
    m_boneRows.resize(bones.size() * 3);
    for (size_t i = 0; i < bones.size(); ++i) {
        const SceneObject* bone = bones[i].Get();
        const Mat4& boneToWorld = bone ? bone->LocalToWorld() : Object().LocalToWorld();
        Mat4 toWorld = boneToWorld * skin->meshToJoint[i];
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
        Vec3 place = bone ? bone->Position() : Object().Position();
        lowest = glm::min(lowest, place);
        highest = glm::max(highest, place);
    }
    return {(lowest + highest) * 0.5f, (highest - lowest) * 0.5f + fleshMetres};
}
