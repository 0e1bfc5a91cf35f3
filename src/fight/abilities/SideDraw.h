// A random number for what must not move the draws of a run: masks, and when the opponent's partner assists. It comes
// from the run's seed and the step, so that a step that runs again draws the same. An ordinary fight just draws one.
#pragma once

/// From 0 up to below the count.
int SideDraw(int count);
