// The scores by which the server can look for opponents who are about as good as the player.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(LobbyFilter, LEVEL, RP, XP)
