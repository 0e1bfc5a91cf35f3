// The shape of a box on a body.
#pragma once

#include "engine/base/Enum.h"

enum class HitBoxShape : int
{
    circle,
    rectangle
};
const EnumTable& NamesOf(HitBoxShape);
