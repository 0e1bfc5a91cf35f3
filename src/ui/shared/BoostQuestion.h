// Before a boost ends others that still run, the player is asked.
#pragma once

#include "items/ItemId.h"

#include <functional>

namespace BoostQuestion {

/// It only brings experience, and the player is at the top level.
bool IsWasted(const ItemId& boost);

/// Calls the function at once where it would end none and serve in the fights ahead, else once he has agreed. One that
/// would be wasted is kept.
void Use(const ItemId& boost, std::function<void()> use, bool isExperienceAhead = true);

}
