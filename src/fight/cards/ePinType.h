// The pin or hold that ends a move.
#pragma once

#include "engine/base/Enum.h"

enum class ePinType : int
{
    None,
    Generic,
    Ankle_Lock,
    MAX = 57
};
const EnumTable& NamesOf(ePinType);
