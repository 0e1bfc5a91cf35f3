// The moves that every fighter has.
#pragma once

#include "engine/base/NamedEnum.h"

// The table in KindNames.cpp has the same names in the same order, from Idle as 0 to
// StandUpFromGroundBounce as 49. A name put in the middle moves those after it: with a new one
// before Landing, Landing would become 12 while its row still said 11. Both lists must change
// together.
NAMED_ENUM(BasicMoveReference, Idle, MoveForward, MoveBack, Crouching, TakeOff, JumpStraight, JumpBack, JumpForward,
           FallStraight, FallBack, FallForward, Landing, BlockingHighPose, BlockingHighHit, BlockingLowHit,
           BlockingCrouchingPose, BlockingCrouchingHit, BlockingAirPose, BlockingAirHit, ParryHigh, ParryLow,
           ParryCrouching, ParryAir, HitStandingHigh, HitStandingLow, HitStandingCrouching, HitAirJuggle, HitKnockBack,
           HitStandingHighKnockdown, HitStandingMidKnockdown, HitSweep, HitCrumple, StageGroundBounce,
           StageStandingWallBounce, StageStandingWallBounceKnockdown, StageAirWallBounce, FallDownDefault,
           FallDownFromAirJuggle, FallDownFromGroundBounce, AirRecovery, StandUpDefault, StandUpFromAirJuggle,
           StandUpFromKnockBack, StandUpFromStandingHighHit, StandUpFromStandingMidHit, StandUpFromSweep,
           StandUpFromCrumple, StandUpFromStandingWallBounce, StandUpFromAirWallBounce, StandUpFromGroundBounce)
