// What a player can press on the screen as it is now, with whatever he points.
#pragma once

#include "engine/base/Math.h"

#include <vector>

class SceneObject;
class TouchArea;

namespace Reach {

/// On the screen, in pixels.
Vec2 MiddleOf(const TouchArea& area);
/// The area can be seen, and nothing lies over it but what it holds; or it fills the screen behind all else.
bool Has(const TouchArea& area);
std::vector<TouchArea*> All();
/// What a finger meant that hit nothing: the nearest within 4 mm of a phone's screen. Null between two, and in a
/// fight, where it strikes.
SceneObject* MeantBy(Vec2 finger);

}
