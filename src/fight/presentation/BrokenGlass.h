// Breaks a flat screen into pieces: each shows its part of the picture slightly displaced, with dark gaps between them.
#pragma once

#include "engine/base/Math.h"

class MeshRenderer;

namespace BrokenGlass {

/// The renderer must have one part: a rectangle of that size around the object's middle.
void Break(MeshRenderer& screen, Vec2 size);

}
