// What the versus hub shows.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(eVersusState, NONE = -2, LOCKED, MODES, RIVALS, MATCH, PROGRESS, SELECT_DEFENSE, SELECT_NODE, SELECT_TEAM,
           SELECT_SQUAD, VEXHOLD, SELECT_DIFFICULTY)
