// The points of a figure's skin that stick out farthest. They say where a part of the body ends, whatever it wears.
#pragma once

#include "engine/base/Math.h"

#include <functional>
#include <vector>

class SceneObject;
class SkinnedMesh;

/// The points that stick out farthest in many directions, relative to the joint. Of all points of the mesh, only those
/// count that move mostly with bones for which `isPart` is true.
std::vector<Vec3> SkinOutline(const SceneObject& joint, const SkinnedMesh& figure,
                              const std::function<bool(const SceneObject& bone)>& isPart);
