// The unit of a damage value.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(DamageType, Percentage, Points)
