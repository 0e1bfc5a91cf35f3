/*
 * Builds a round stand as a mesh and puts it into the scene below the given parent. `Shape`
 * describes the stand by bands of its outline, and `AddBand` turns each band around the vertical
 * axis into a ring of triangles. The dark bands come first and the glowing edge last, so that each
 * of the two materials covers one unbroken range of indices.
 */
#include "game/stage/ArenaStand.h"

#include "engine/render/models/Material.h"
#include "engine/render/models/Mesh.h"
#include "engine/render/models/MeshRenderer.h"
#include "engine/scene/SceneObject.h"

#include <cmath>

namespace {

struct Corner // A corner of the stand's outline. The outline runs from the middle of the stand's top outwards.
{
    float radius;
    float height;
    Vec2 normal; // direction in which the surface faces: outwards and upwards
};

constexpr float radius = 0.72f, edge = 0.035f;
constexpr int around = 48;

void AddBand(const Corner& from, const Corner& to, std::vector<MeshVertex>& vertices, std::vector<uint32_t>& indices)
{
    // Indices count from the vertices already there, so that several bands can share the lists.
    auto first = static_cast<uint32_t>(vertices.size());
    // Runs one step past `around`: the last pair of vertices lies on the first and closes the ring
    // without wrapping indices. A band has 98 vertices and 288 indices.
    for (int i = 0; i <= around; ++i) {
        float angle = 2.0f * Pi * static_cast<float>(i) / around;
        Vec2 out(std::cos(angle), std::sin(angle));
        for (const Corner& corner : {from, to})
            vertices.push_back({.position = {out.x * corner.radius, corner.height, out.y * corner.radius},
                                .normal = {out.x * from.normal.x, from.normal.y, out.y * from.normal.x}});
    }
    for (uint32_t i = 0; i < around; ++i) {
        uint32_t a = first + 2 * i;
        indices.insert(indices.end(), {a, a + 1, a + 2, a + 1, a + 3, a + 2});
    }
}

std::shared_ptr<Mesh> Shape()
{
    constexpr float top = ArenaStand::height, bevel = 0.03f;
    constexpr Vec2 up{0.0f, 1.0f}, slanted{0.7f, 0.7f}, out{1.0f, 0.0f};
    std::vector<MeshVertex> vertices;
    std::vector<uint32_t> indices;
    AddBand({0.0f, top, up}, {radius, top, up}, vertices, indices);
    AddBand({radius + edge, top - bevel, out}, {radius + edge, 0.0f, out}, vertices, indices);
    auto dark = static_cast<uint32_t>(indices.size());
    AddBand({radius, top, slanted}, {radius + edge, top - bevel, slanted}, vertices, indices);
    auto all = static_cast<uint32_t>(indices.size());
    // The start and count of each part, here {0, 576} and {576, 288}. `Make` must list its
    // materials in the same order.
    return Mesh::Create(std::move(vertices), std::move(indices), {{0, dark}, {dark, all - dark}});
}

}

SceneObject& ArenaStand::Make(SceneObject& parent)
{
    SceneObject& stand = SceneObject::Create("Stand", &parent);
    auto& renderer = stand.Add<MeshRenderer>();
    renderer.mesh = Shape();
    auto dark = std::make_shared<Material>(), shining = std::make_shared<Material>();
    dark->color = {0.07f, 0.09f, 0.17f, 1.0f};
    dark->roughness = 0.35f;
    shining->color = {0.1f, 0.06f, 0.01f, 1.0f};
    shining->emissive = {0.9f, 0.5f, 0.08f, 1.0f};
    renderer.materials = {dark, shining};
    return stand;
}
