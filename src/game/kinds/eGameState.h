// What the game as a whole is doing.
#pragma once

#include "engine/base/Enum.h"

enum class eGameState : int
{
    NULL_,
    LOAD,
    INTRO,
    INITIALIZATION,
    MENU,
    GAME
};
const EnumTable& NamesOf(eGameState);
