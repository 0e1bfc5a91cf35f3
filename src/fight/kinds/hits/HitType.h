// How a hit comes in.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(HitType, Mid, Low, Overhead, Launcher, HighKnockdown, MidKnockdown, KnockBack, Sweep)
