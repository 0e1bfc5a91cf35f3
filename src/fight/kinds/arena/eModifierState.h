// The state of a prop of the ring during a move.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(eModifierState, NONE, ENABLE, DISABLE, Clip_1, Clip_2, Clip_3, Clip_4, EFFECT_ONLY, Clip_5, Clip_6, MAX)
