// For actions that must wait until a server has the player's current save.
#pragma once

#include "engine/scene/Routine.h"

/// Sends the save after any other that is already on its way. `isThere` tells whether the server has it.
Routine SaveAtServer(bool& isThere);
