// What happens at a clip's end. Moves and saved fights store the values, so they must not change.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(WrapMode,
           Default = 0, // the component that plays the clip decides what happens at its end
           Once = 1, Loop = 2,
           PingPong = 4, // plays forwards, then backwards
           ClampForever = 8)
