// Downloads what fights need beyond the menus, in the background once the player is known. The player isn't asked
// first: only phones have mobile data to save.
#pragma once

#include "engine/scene/Routine.h"

namespace OnDemandAssets {

/// Downloads the assets, one group after the other. If a group fails, this is logged, and its assets are loaded when
/// they are needed.
Routine Download();

}
