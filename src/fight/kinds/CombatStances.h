// A fighter has a set of moves for each stance.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(CombatStances, Stance1, Stance2, Stance3, Stance4, Stance5, Stance6, Stance7, Stance8, Stance9, Stance10)
