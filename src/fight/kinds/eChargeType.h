// The kind of a charge attack.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(eChargeType, NONE, CHARGE_GRAB, CHARGE_PUNCH, CHARGE_KICK, MAX)
