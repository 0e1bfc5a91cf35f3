// Finds out what the player can press on the screen now, with any kind of pointer.
#pragma once

#include "engine/base/Math.h"

#include <vector>

class SceneObject;
class TouchArea;

namespace Reach {

/// Returns the middle of the area on the screen, in pixels.
Vec2 MiddleOf(const TouchArea& area);
/// Whether the player can press the area: it is visible, and only its own parts cover it. This includes areas that fill
/// the screen behind everything else.
bool IsReachable(const TouchArea& area);
std::vector<TouchArea*> AllReachable();
/// Returns the button that a finger has just missed: the nearest within 4 mm on a phone's screen. Null if two are about
/// as near, and during fights, where touches are strikes.
SceneObject* NearlyPressedBy(Vec2 finger);
}
