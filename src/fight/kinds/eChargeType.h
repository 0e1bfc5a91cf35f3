// Which charge attack a charge is.
#pragma once

#include "engine/base/Enum.h"

enum class eChargeType : int
{
    NONE,
    CHARGE_GRAB,
    CHARGE_PUNCH,
    CHARGE_KICK,
    MAX
};
const EnumTable& NamesOf(eChargeType);
