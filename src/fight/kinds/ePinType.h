// The pin or hold that ends a move.
#pragma once

#include "engine/base/Enum.h"

enum class ePinType : int
{
    None,
    Generic,
    Ankle_Lock,
    Boot,
    Leap,
    Sofa,
    Chin_Lock,
    Arm_Bar,
    Crab,
    MAX = 57
};
const EnumTable& NamesOf(ePinType);
