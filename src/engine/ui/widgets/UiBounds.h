// How much room widgets take.
#pragma once

#include "engine/base/Math.h"

class SceneObject;

namespace UiBounds {

/// The rectangle around the object's own widget and all active ones below, in its parent's space: left, bottom, right,
/// top. Of a list, only the visible area counts. All zero if there are no widgets.
Vec4 InParent(const SceneObject& object);
/// The same for what lies below the object, in its own space.
Vec4 OfChildren(const SceneObject& object);

}
