// How a fighter stands.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(PossibleStates, Stand, Crouch, StraightJump, ForwardJump, BackJump, Down)
