// How far a jump has come.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(JumpArc, Any, TakeOff, Jumping, Top, Falling, Landing, Other)
