// The log of local matches.
#pragma once

#include "services/logging/LogFacade.h"

struct LocalMpLog : LogFacade<LocalMpLog>
{
    static constexpr PackageLogCategory category{"LocalMP"};
};
