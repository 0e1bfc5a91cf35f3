// What whoever runs a test may ask for: how often, how far, what alone.
//
//     ROUNDS=200 SEED=7 build/game_tests --gtest_filter=HardTimes.*
#pragma once

#include <cstdlib>
#include <string>

inline std::string Asked(const char* name, const char* usual)
{
    const char* asked = std::getenv(name);
    return asked ? asked : usual;
}
inline int Asked(const char* name, int usual)
{
    const char* asked = std::getenv(name);
    return asked ? std::atoi(asked) : usual;
}
