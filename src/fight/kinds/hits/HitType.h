// The height of a hit, or the way in which it throws the opponent down or back.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(HitType, Mid, Low, Overhead, Launcher, HighKnockdown, MidKnockdown, KnockBack, Sweep)
