// How many fixed steps a wait in seconds takes.
#pragma once

/// Converts a time to steps: rounds up, to at least one. If it is at most `tolerance` steps above a whole number, it is
/// rounded down.
int StepCount(float seconds, float fixedDeltaTime, float tolerance = 0.0f);
