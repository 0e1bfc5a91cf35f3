// How a damage is given.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(DamageType, Percentage, Points)
