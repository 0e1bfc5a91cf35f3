// What a fighter can do who is hit in the air.
#pragma once

#include "engine/base/Enum.h"

enum class AirRecoveryType : int
{
    AllowMoves,
    CantMove,
    DontRecover
};
const EnumTable& NamesOf(AirRecoveryType);
