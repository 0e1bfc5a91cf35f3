// Whose gamepads one is like: that decides what is printed on its buttons, and which of them confirms.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(GamepadFamily, Xbox, PlayStation, Nintendo)
