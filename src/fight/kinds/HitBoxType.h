// Where on the body a box lies.
#pragma once

#include "engine/base/Enum.h"

enum class HitBoxType : int
{
    high,
    low
};
const EnumTable& NamesOf(HitBoxType);
