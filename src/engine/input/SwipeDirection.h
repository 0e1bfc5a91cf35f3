// The way a finger or a stick was pushed.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(SwipeDirection, None, Left, Right, Up, Down, UpLeft, UpRight, DownLeft, DownRight,
           Other // too far from each of the eight directions
)
