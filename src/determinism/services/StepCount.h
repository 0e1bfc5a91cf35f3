// How many fixed steps a wait in seconds takes.
#pragma once

/// Rounded up, at least one. The tolerance, in steps, decides what a wait of nearly whole steps does.
int StepCount(float seconds, float fixedDeltaTime, float tolerance = 0.0f);
