/*
 * Adds a draw item to the view for each part of a mesh that has a material. AddTo or a subclass
 * prepares an item, and AddParts fills in what they have in common. Materials may be shared
 * between renderers until OwnMaterial puts a copy into the list, which m_owned remembers.
 */
#include "engine/render/models/MeshRenderer.h"

#include "engine/base/Contains.h"
#include "engine/base/Fields.h"
#include "engine/render/models/Material.h"
#include "engine/scene/SceneObject.h"

#include <algorithm>

void MeshRenderer::Describe(Fields& f)
{
    MEMBERS(f, mesh, materials, tint, castsShadow, receivesShadow);
    SKIPPED(f, m_owned);
}

Bounds MeshRenderer::WorldBounds() const
{
    if (!mesh) return {};
    const Mat4& toWorld = Object().LocalToWorld();
    const Bounds& local = mesh->LocalBounds();
    Bounds bounds{Vec3(toWorld * Vec4(local.center, 1.0f)), Vec3(0.0f)};
    // Absolute values make the box enclose the turned one: half extents of 1 by 1, turned by 45
    // degrees in their plane, become 0.71 + 0.71 = 1.41 each.
    for (int axis = 0; axis < 3; ++axis) bounds.extents += glm::abs(Vec3(toWorld[axis]) * local.extents[axis]);
    return bounds;
}

void MeshRenderer::AddTo(SceneView& view)
{
    DrawItem item;
    item.toWorld = Object().LocalToWorld();
    AddParts(view, item);
}

void MeshRenderer::AddParts(SceneView& view, const DrawItem& like)
{
    if (!mesh || materials.empty()) return;
    DrawItem item = like;
    item.mesh = mesh.get();
    // An odd number of mirrored axes reverses the winding of the triangles.
    item.isInsideOut = glm::determinant(glm::mat3(Object().LocalToWorld())) < 0.0f;
    item.tint = Vec4(tint.r, tint.g, tint.b, tint.a);
    item.castsShadow = castsShadow;
    item.receivesShadow = receivesShadow;
    for (size_t part = 0; part < mesh->Parts().size(); ++part) {
        item.part = static_cast<int>(part);
        item.material = materials[std::min(part, materials.size() - 1)].get();
        if (item.material) view.items.push_back(item);
    }
}

Material* MeshRenderer::OwnMaterial(int part)
{
    auto at = static_cast<size_t>(part);
    if (at >= materials.size() || !materials[at]) return nullptr;
    bool isOwned = Contains(m_owned, materials[at]);
    if (!isOwned) m_owned.push_back(materials[at] = materials[at]->Copy());
    return materials[at].get();
}

void MeshRenderer::SetOpacity(float opacity)
{
    tint.a = opacity;
    // The flag belongs to the material, so each one is copied first, or other objects that share
    // it would change too.
    for (int part = 0; part < static_cast<int>(materials.size()); ++part)
        if (Material* material = OwnMaterial(part)) material->isTransparent = opacity < 1.0f;
}
