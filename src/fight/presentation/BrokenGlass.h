// A flat screen in pieces: each shows its part of the picture a little out of place, with dark gaps between them.
#pragma once

#include "engine/base/Math.h"

class MeshRenderer;

namespace BrokenGlass {

/// The renderer's one part is a rectangle of that size about its object's middle.
void Break(MeshRenderer& screen, Vec2 size);

}
