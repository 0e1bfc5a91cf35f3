#include "engine/render/SkinnedMesh.h"

#include "engine/base/Fields.h"
#include "engine/render/Mesh.h"
#include "engine/scene/SceneObject.h"

#include <algorithm>

void SkinnedMesh::Describe(Fields& f)
{
    MeshRenderer::Describe(f);
    MEMBERS(f, skin, bones);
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
    constexpr float fleshMetres = 0.35f; // how far the mesh may reach beyond its joints
    m_boneRows.resize(bones.size() * 3);
    Vec3 lowest(1e9f), highest(-1e9f);
    for (size_t i = 0; i < bones.size(); ++i) {
        const SceneObject* bone = bones[i].Get();
        const Mat4& boneToWorld = bone ? bone->LocalToWorld() : Object().LocalToWorld();
        Mat4 toWorld = boneToWorld * skin->meshToJoint[i];
        for (int row = 0; row < 3; ++row)
            m_boneRows[i * 3 + static_cast<size_t>(row)] = {toWorld[0][row], toWorld[1][row], toWorld[2][row],
                                                            toWorld[3][row]};
        lowest = glm::min(lowest, Vec3(boneToWorld[3]));
        highest = glm::max(highest, Vec3(boneToWorld[3]));
    }
    m_center = (lowest + highest) * 0.5f;
    m_radius = glm::length(highest - lowest) * 0.5f + fleshMetres;
}
