// Arms and legs that are to end somewhere else than their clip says.
#pragma once

#include "engine/base/Math.h"

class SceneObject;

/// Turns a joint so that what was at `from` comes to lie towards `to`.
void PointTo(SceneObject& joint, Vec3 from, Vec3 to);

/// Bends a limb of two bones so that `end` comes to that place of the world, or as near as it reaches. The middle joint
/// stays on its side, and what `end` is turned to stays as it is.
void ReachFor(Vec3 place, SceneObject& upper, SceneObject& lower, SceneObject& end);
