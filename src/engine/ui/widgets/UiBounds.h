// How much room widgets take.
#pragma once

#include "engine/base/Math.h"

class SceneObject;

namespace UiBounds {

/// Of the object's own widget and all active ones below, in the space of its parent: left, bottom, right, top. A list's
/// hidden rows don't count, only its window. All zero where there is nothing.
Vec4 InParent(const SceneObject& object);
/// The same for what lies below the object, in its own space.
Vec4 OfChildren(const SceneObject& object);

}
