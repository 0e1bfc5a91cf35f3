// Breaks a flat screen into pieces: each shows its part of the picture slightly displaced, with dark gaps between them.
#pragma once

#include "engine/base/Math.h"

#include <memory>
#include <vector>

class Material;
class Mesh;
class MeshRenderer;

namespace BrokenGlass {

struct Pieces
{
    std::shared_ptr<Mesh> mesh;
    std::vector<std::shared_ptr<Material>> materials;
    void PutInto(MeshRenderer& screen) const;
};

/// Returns the pieces into which a screen in the arena breaks. Its mesh must be a single rectangle of that size around
/// the object's middle. `isForWords`: the screen shows the words that lie over the picture. Its pieces have the same
/// cracks, but none is missing, dark or displaced, so that the words can be read.
Pieces Break(const MeshRenderer& screen, Vec2 size, bool isForWords);

}
