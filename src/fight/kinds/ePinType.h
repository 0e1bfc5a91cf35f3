// The pin or hold that ends a move.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(ePinType, None, Generic, Ankle_Lock, Boot, Leap, Sofa, Chin_Lock, Arm_Bar, Crab, MAX = 57)
