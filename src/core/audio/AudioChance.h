// Chance in what is heard. Its numbers are its own, so that a fight goes the same way whoever listens.
#pragma once

namespace AudioChance {

/// From 0 up to below the count.
int Pick(int count);
/// Both ends included.
float Between(float from, float to);
/// So many times in a hundred; 0 still happens once.
bool Happens(int percent);

}
