// The team managers.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(eTeamManagerName, NONE = -1, Baron, Professor, Magpie, Duchess, Fox, Colonel, Oracle, Banker, Siren, Jester,
           DarkProfessor, // a variant of the Professor
           MAX)
