// Which of the ring's sets of ropes is animated.
#pragma once

#include "engine/base/Enum.h"

enum class eRopeControllerType : int
{
    ROPES_DEFAULT,
    ROPES_DENSE,
    MAX
};
const EnumTable& NamesOf(eRopeControllerType);
