// The position from which a fighter gets up.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(eStandUpType, NONE, IsStanding, OnGround, IsAfterTagReaction, MAX)
