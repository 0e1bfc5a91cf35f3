// The icon on a card.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(eCardIcon, NONE, AERIAL, HOLD, STRIKE, THROW, WEAPON, SMASH, KICK, CHOKE)
