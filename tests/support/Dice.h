// Chance that is the same in each run, so that no luck makes a test fail: SEED=N brings another. Each process that a
// test starts has its own.
#pragma once

#include <cstdlib>
#include <random>

inline unsigned Seed()
{
    const char* asked = std::getenv("SEED");
    return asked ? static_cast<unsigned>(std::atoi(asked)) : 1;
}
inline std::mt19937 NewDice() { return std::mt19937(Seed()); }
