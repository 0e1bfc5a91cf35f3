// What fights need beyond the menus, fetched in the background once the player is known.
#pragma once

#include "engine/scene/Routine.h"

namespace OnDemandAssets {

/// One label after the other. One that fails is logged, and comes when it is needed.
Routine Download();

}
