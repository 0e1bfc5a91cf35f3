// Random numbers for decisions that must not disturb a run's sequence of draws: which secret ability a fighter gets,
// and how long the opponent's partners wait before they help again. They come from the run's seed and the step, so that
// a repeated step draws the same. An ordinary fight uses its usual random numbers.
#pragma once

/// Returns a random number from 0 to count - 1.
int RandomBelow(int count);
