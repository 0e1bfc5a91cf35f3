// A shape made of triangles, in parts that each have their own material. Shared by all objects that draw it.
#pragma once

#include "engine/base/Math.h"
#include "engine/data/Asset.h"
#include "engine/render/models/Flex.h"

#include <array>
#include <cstdint>
#include <memory>
#include <vector>

struct MeshVertex
{
    Vec3 position{0.0f};
    Vec3 normal{0.0f, 1.0f, 0.0f};
    Vec2 uv{0.0f};
    uint32_t rgba = 0xFFFFFFFF; // red in the lowest byte
    std::array<uint8_t, 4> joints{};
    std::array<uint8_t, 4> weights{255, 0, 0, 0}; // how much each joint moves the vertex; together 255
};

struct MeshPart
{
    uint32_t firstIndex = 0;
    uint32_t indexCount = 0;
};

/// A box along the axes.
struct Bounds
{
    Vec3 center{0.0f};
    Vec3 extents{0.0f}; // half the box's size
    float Radius() const { return glm::length(extents); }
};

class Mesh : public Asset
{
public:
    /// Makes a mesh. Each triangle has three indices, counter-clockwise as seen from outside. Without parts, the mesh
    /// is one part. Skin that limbs change has a Flex for each vertex.
    static std::shared_ptr<Mesh> Create(std::vector<MeshVertex> vertices, std::vector<uint32_t> indices,
                                        std::vector<MeshPart> parts = {}, std::vector<Flex> flexes = {});
    ~Mesh() override;

    const std::vector<MeshVertex>& Vertices() const { return m_vertices; }
    const std::vector<MeshPart>& Parts() const { return m_parts; }
    /// One for each vertex, or none at all.
    const std::vector<Flex>& Flexes() const { return m_flexes; }
    const Bounds& LocalBounds() const { return m_bounds; }

    /// For shapes that change: the function overwrites the vertices, whose number stays the same.
    template <class Write> void Rewrite(Write&& write)
    {
        write(m_vertices);
        Changed();
    }

    // Selects the mesh's buffers for drawing. For the renderer.
    void Bind(unsigned instanceBuffer, size_t instanceOffset) const;
    void Draw(const MeshPart& part, int instances) const;

private:
    Mesh() = default;
    void Changed();
    void MakeBuffers() const;

    std::vector<MeshVertex> m_vertices;
    std::vector<uint32_t> m_indices;
    std::vector<MeshPart> m_parts;
    std::vector<Flex> m_flexes;
    Bounds m_bounds;
    mutable bool m_isStale = true; // the buffers still have the mesh's earlier vertices, or don't exist yet
    mutable unsigned m_array = 0;
    mutable unsigned m_vertexBuffer = 0;
    mutable unsigned m_indexBuffer = 0;
    mutable unsigned m_flexBuffer = 0;
};
