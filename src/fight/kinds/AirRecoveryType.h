// What a fighter can do after being hit in the air.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(AirRecoveryType, AllowMoves, CantMove, DontRecover)
