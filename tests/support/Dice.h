// Random numbers that are the same in each run, so that no test fails by chance. SEED=N chooses others. Each process
// that a test starts has its own.
#pragma once

#include "support/Asked.h"

#include <random>

inline unsigned Seed() { return static_cast<unsigned>(Asked("SEED", 1)); }
inline std::mt19937 NewDice() { return std::mt19937(Seed()); }
