// What the game itself logs.
#pragma once

#include "services/logging/LogFacade.h"

struct GameLog : LogFacade<GameLog>
{
    static constexpr PackageLogCategory category{"Game"};
};
