// Before the first round of a lockstep match, ensures that both devices have the same motion tables: computed here, or
// received from the other device.
#pragma once

#include "engine/scene/Routine.h"

namespace LocalMpTablesReady {

constexpr double TimeoutSeconds = 60.0;
constexpr double FrameBudgetMs = 45.0;

/// Waits until all tables for the match exist, and computes missing ones meanwhile. Computing takes most of each
/// frame's time, but a loading screen covers the game.
Routine Wait();

}
