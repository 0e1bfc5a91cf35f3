// The clip with which a fighter gets up.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(StandUpOptions, None, DefaultClip, HighKnockdownClip, LowKnockdownClip, SweepClip, AirJuggleClip,
           KnockBackClip, CrumpleClip, StandingWallBounceClip, AirWallBounceClip, GroundBounceClip)
