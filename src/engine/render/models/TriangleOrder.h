// Sorts triangles so that those with common corners follow each other, and corners by their first use: most corners are
// then computed once instead of once per triangle. The shape stays the same.
#pragma once

#include "engine/render/models/Mesh.h"

namespace TriangleOrder {

/// Returns the vertices' new places. Vertices without triangles are dropped: their place is UINT32_MAX.
std::vector<uint32_t> Improve(std::vector<MeshVertex>& vertices, std::vector<uint32_t>& indices,
                              const std::vector<MeshPart>& parts);

}
