// The pin or hold that ends a move.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(ePinType, None, Generic, Ankle_Lock,
           Surprise, // a pin that is possible even if the opponent has lost no health yet
           Leap, Sofa, Chin_Lock, Arm_Bar, Crab, Boot, MAX = 57)
