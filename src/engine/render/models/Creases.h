// Shades the folds of a body once, when its model is read: light reaches less into creases, such as those between
// muscles. Internal to rendering.
#pragma once

#include "engine/render/models/Mesh.h"

#include <span>
#include <vector>

namespace Creases {

/// Darkens the colours of vertices that lie in a fold. Every three indices are a triangle.
void Shade(std::span<MeshVertex> vertices, std::span<const uint32_t> indices);

}
