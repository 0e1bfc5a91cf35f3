// How much room widgets take.
#pragma once

#include "engine/base/Math.h"

class SceneObject;

namespace UiBounds {

/// The rectangle around the object's own widget and all active ones below, in its parent's space: left, bottom, right,
/// top. Of a list, only the visible area counts. All zero if there are no widgets.
Vec4 InParent(const SceneObject& object);
/// The rectangle around all widgets below the object, in the object's own space.
Vec4 OfChildren(const SceneObject& object);

}
