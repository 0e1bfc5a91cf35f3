// Puts triangles that share corners next to each other, and the corners in the order of their first use: most corners
// are then worked out once instead of once for each triangle. The shape stays the same.
#pragma once

#include "engine/render/models/Mesh.h"

namespace TriangleOrder {

void Improve(std::vector<MeshVertex>& vertices, std::vector<uint32_t>& indices, const std::vector<MeshPart>& parts);

}
