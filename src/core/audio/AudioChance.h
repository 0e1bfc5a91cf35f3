// Random choices for sounds. They have random numbers of their own, so that sounds never change how a fight goes.
#pragma once

namespace AudioChance {

/// Returns a random number from 0 to count - 1.
int Pick(int count);
/// Returns a random number from `from` to `to`, both included.
float Between(float from, float to);
/// Returns true in `percent` + 1 of a hundred cases, so sometimes even at 0 percent.
bool Happens(int percent);

}
