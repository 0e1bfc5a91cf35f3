// Moves hands and feet to other positions than their clip has.
#pragma once

#include "engine/base/Math.h"

class SceneObject;

/// Returns `to`, or if it is farther than `most` from `from`, the point on the way there at that distance.
Vec3 Towards(Vec3 from, Vec3 to, float most);
float Towards(float from, float to, float most);

/// Turns a joint so that a point at `from` moves towards `to`.
void PointTo(SceneObject& joint, Vec3 from, Vec3 to);

/// Bends a limb of two bones so that `end` reaches `place`, or comes as near as possible. The middle joint stays on its
/// side, and `end` keeps its rotation.
void ReachFor(Vec3 place, SceneObject& upper, SceneObject& lower, SceneObject& end);
