// A fighter's posture.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(PossibleStates, Stand, Crouch, StraightJump, ForwardJump, BackJump, Down)
