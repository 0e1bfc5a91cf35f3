// A random number for what must not move the fight's own draws: masks, and when the opponent's partner assists. It
// comes from the fight's seed and the step, so that a step that runs again draws the same.
#pragma once

/// From 0 up to below the count.
int SideDraw(int count);
