// The search for opponents, who are compared with the user by one of their scores.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(LobbyFilter, LEVEL, RP, XP)
