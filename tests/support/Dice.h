// Chance that can be had again: each run draws another seed and says which, SEED=N takes that one.
#pragma once

#include <cstdlib>
#include <iostream>
#include <random>

inline std::mt19937 NewDice()
{
    const char* asked = std::getenv("SEED");
    const auto seed = asked ? static_cast<unsigned>(std::atoi(asked)) : std::random_device{}();
    std::cerr << "SEED=" << seed << std::endl;
    return std::mt19937(seed);
}
