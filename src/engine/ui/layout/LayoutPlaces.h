// Positions and sizes of a layout's elements.
#pragma once

#include "engine/ui/layout/LayoutNode.h"

class SceneObject;

namespace LayoutPlaces {

/// Reads rect, x, y, size, cell, anchor and margin. For things in the world, also reads position, rotation and scale.
void Place(const LayoutNode& node, SceneObject& object, LayoutProblems& problems);

}
