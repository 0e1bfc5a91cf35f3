// The step of a round that the log of a match speaks of, the same on both devices.
#pragma once

#include "determinism/run/DeterminismMode.h"

/// -1 before it begins.
inline int RoundStep()
{
    const int began = DeterminismMode::RoundBeganAt;
    return began < 0 ? -1 : DeterminismMode::FixedFrame - began;
}
