// What happens at a clip's end. Moves and saved fights hold the values.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(WrapMode,
           Default = 0, // whoever plays the clip decides
           Once = 1, Loop = 2,
           PingPong = 4, // there and back again
           ClampForever = 8)
