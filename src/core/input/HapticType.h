// How a device shakes in the player's hands.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(HapticType, SelectionChange, ImpactLight, ImpactMedium, ImpactHeavy, Success, Warning, Failure, None)
