// A hash of some results of the device's own mathematics, to tell devices apart that compute differently.
#pragma once

#include <cstdint>
#include <string>

namespace MathFingerprint {

constexpr int Inputs = 64;
uint64_t Compute();
std::string Hex();

}
