// The player's pools of energy, which different modes use.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(eEnergyMode, DEFAULT, ALLIANCE_EVENTS, ALLIANCE_WAR, MAX)
