// What a fighter can do who is hit in the air.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(AirRecoveryType, AllowMoves, CantMove, DontRecover)
