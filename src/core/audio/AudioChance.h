// Random choices for sounds. They have random numbers of their own, so that sounds never change how a fight goes.
#pragma once

namespace AudioChance {

/// From 0 up to below the count.
int Pick(int count);
/// A number from `from` to `to`, both included.
float Between(float from, float to);
/// True in so many of a hundred cases; at 0 percent once all the same.
bool Happens(int percent);

}
