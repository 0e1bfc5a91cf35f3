// The log of the game itself.
#pragma once

#include "services/logging/LogFacade.h"

struct GameLog : LogFacade<GameLog>
{
    static constexpr PackageLogCategory category{"Game"};
};
