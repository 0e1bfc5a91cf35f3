// Which of the player's pools of energy is meant.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(eEnergyMode, DEFAULT, ALLIANCE_EVENTS, ALLIANCE_WAR, MAX)
