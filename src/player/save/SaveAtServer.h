// For whatever may only happen once a server has the player's save as it is by now.
#pragma once

#include "engine/scene/Routine.h"

/// Whatever is on its way already goes first. False: it doesn't have it.
Routine SaveAtServer(bool& isThere);
