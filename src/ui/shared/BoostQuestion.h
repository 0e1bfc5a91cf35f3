// Asks the player before a new boost ends others that are still running.
#pragma once

#include "items/ItemId.h"

#include <functional>

namespace BoostQuestion {

/// Whether the boost would be useless, since it only brings experience and the player is at the highest level.
bool IsWasted(const ItemId& boost);

/// Calls `use` at once if the boost ends no other one and helps in the coming fights; otherwise after the player's
/// consent. A useless boost isn't used.
void Use(const ItemId& boost, std::function<void()> use, bool isExperienceAhead = true);

}
