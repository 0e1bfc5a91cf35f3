// Who a team manager is.
#pragma once

#include "engine/base/Enum.h"

enum class eTeamManagerName : int
{
    NONE = -1,
    Baron,
    Professor,
    Magpie,
    Duchess,
    Fox,
    Colonel,
    Oracle,
    Banker,
    Siren,
    Jester,
    DarkProfessor, // the Professor in another mood
    MAX
};
const EnumTable& NamesOf(eTeamManagerName);
