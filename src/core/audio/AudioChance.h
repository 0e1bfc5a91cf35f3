// Chance in what is heard. Its numbers are its own, so that a fight goes the same way whoever listens.
#pragma once

namespace AudioChance {

/// From 0 up to below the count.
int Pick(int count);
/// Both ends included.
float Between(float from, float to);
/// True in so many of a hundred cases; at 0 percent once all the same.
bool Happens(int percent);

}
