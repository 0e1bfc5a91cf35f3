// How opponents are looked for: by which of their scores.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(LobbyFilter, LEVEL, RP, XP)
