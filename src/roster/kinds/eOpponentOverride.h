// Which numbers of an opponent were set by hand.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(eOpponentOverride, NONE, HEALTH, DAMAGE, HEALTH_DAMAGE, MAX)
