// Random numbers for decisions that must not disturb a run's sequence of draws: masks, and when the opponent's partner
// assists. They come from the run's seed and the step, so that a repeated step draws the same. An ordinary fight uses
// its usual random numbers.
#pragma once

/// A number from 0 to count - 1.
int SideDraw(int count);
