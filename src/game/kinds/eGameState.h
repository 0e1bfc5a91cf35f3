// What the game as a whole is doing.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(eGameState, NULL_, LOAD, INTRO, INITIALIZATION, MENU, GAME)
