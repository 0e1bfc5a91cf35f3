// The phases of a war of alliances.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(eAllianceWarStates, NONE = -1, ENLISTING, MATCHMAKING, DEFENSE, BATTLE, BYE_CONDITION, RESULT, END, MAX)
