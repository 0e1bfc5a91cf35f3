// Asks the player before a new boost ends others that are still running.
#pragma once

#include "items/ItemId.h"

#include <functional>

namespace BoostQuestion {

/// Whether the boost would be useless, since it only brings experience and the player is at the highest level.
bool IsWasted(const ItemId& boost);

/// Calls `use` if the player wants to use the boost. The player is only asked if the boost would end another one, or if
/// it brings experience and the coming fights give none (`isExperienceAhead` is false). A useless boost isn't used.
void Use(const ItemId& boost, std::function<void()> use, bool isExperienceAhead = true);

}
