// The kinds of connection that the player can choose; each has a card of its own.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(eMultiplayerConnectionType, NONE = -1, WIFI, BLUETOOTH)
