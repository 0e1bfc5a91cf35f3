// Families of gamepads, which differ in their buttons' labels, and in which button confirms.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(GamepadFamily, Xbox, PlayStation, Nintendo)
