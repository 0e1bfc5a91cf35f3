// The event that opens a link to the next move.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(LinkType, HitConfirm, CounterMove, NoConditions, Distance)
