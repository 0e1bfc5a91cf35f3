// The program's own random numbers, for whatever no fight depends on. Main thread only.
#pragma once

#include <cstddef>
#include <cstdint>
#include <functional>
#include <string>

namespace Random {

/// From the first one up to below the second; the first where there is nothing between them.
int Range(int from, int below);
/// Both ends included.
float Range(float from, float to);
/// 0 or more, less than 1.
float Value();
/// Every run starts elsewhere, unless somebody sets the start.
void Start(uint64_t seed);
/// For whoever draws lots of his own, from which these can't be foreseen. From any thread. They, too, follow from a
/// start that was set.
uint64_t NewSeed();

/// What is drawn there follows from that seed. What is drawn afterwards doesn't.
void Repeat(uint64_t seed, const std::function<void()>& draws);

/// So many random bytes that nobody can guess, for keys and ids. From any thread.
std::string Secret(size_t bytes);

}
