// Who a team manager is.
#pragma once

#include "engine/base/Enum.h"

// At rest: the names of the eleven managers, from 0 on.
enum class eTeamManagerName : int
{
    NONE = -1,
    MAX = 11
};
const EnumTable& NamesOf(eTeamManagerName);
