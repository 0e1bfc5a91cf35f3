// The kinds of connection between which the player can choose in the menu.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(eMultiplayerConnectionType, NONE = -1, WIFI, BLUETOOTH)
