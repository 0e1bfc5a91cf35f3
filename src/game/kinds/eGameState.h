// The state of the whole game.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(eGameState, NULL_, LOAD, INTRO, INITIALIZATION, MENU, GAME)
