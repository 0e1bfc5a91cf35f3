// With which clip a fighter gets up.
#pragma once

#include "engine/base/Enum.h"

enum class StandUpOptions : int
{
    None,
    DefaultClip,
    HighKnockdownClip,
    LowKnockdownClip,
    SweepClip,
    AirJuggleClip,
    KnockBackClip,
    CrumpleClip,
    StandingWallBounceClip,
    AirWallBounceClip,
    GroundBounceClip
};
const EnumTable& NamesOf(StandUpOptions);
