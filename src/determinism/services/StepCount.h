// How many fixed steps a wait in seconds takes.
#pragma once

/// A time as a number of steps, rounded up, at least one. Up to `tolerance` steps above a whole number are rounded
/// down.
int StepCount(float seconds, float fixedDeltaTime, float tolerance = 0.0f);
