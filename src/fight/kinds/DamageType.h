// How a damage is given.
#pragma once

#include "engine/base/Enum.h"

enum class DamageType : int
{
    Percentage,
    Points
};
const EnumTable& NamesOf(DamageType);
