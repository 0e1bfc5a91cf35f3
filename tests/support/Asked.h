// Reads wishes for a test run from environment variables, such as the number of rounds or the seed.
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
