// Tells devices apart whose own mathematics gives other results.
#pragma once

#include <cstdint>
#include <string>

namespace MathFingerprint {

constexpr int Inputs = 64;
uint64_t Compute();
std::string Hex();

}
