// From where a fighter gets up.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(eStandUpType, NONE, IsStanding, OnGround, IsAfterTagReaction, MAX)
