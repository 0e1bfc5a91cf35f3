// The pin or hold that ends a move.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(ePinType, None, Generic, Ankle_Lock,
           Surprise, // possible however fresh the opponent still is
           Leap, Sofa, Chin_Lock, Arm_Bar, Crab, Boot, MAX = 57)
