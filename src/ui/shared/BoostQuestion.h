// Before a boost ends others that still run, the player is asked.
#pragma once

#include "items/ItemId.h"

#include <functional>

namespace BoostQuestion {

/// Calls the function at once where it would end none, else once he has agreed.
void Use(const ItemId& boost, std::function<void()> use);

}
