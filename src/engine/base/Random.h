// The program's own random numbers, for whatever no fight depends on. Main thread only.
#pragma once

#include <cstddef>
#include <cstdint>
#include <functional>
#include <string>

namespace Random {

/// A number from `from` to `below`, without `below`; `from` if the range is empty.
int Range(int from, int below);
/// A number from `from` to `to`, both included.
float Range(float from, float to);
/// 0 or more, less than 1.
float Value();
/// Sets the seed. Without this call, every run of the program has another one.
void Start(uint64_t seed);
/// A seed for a random generator of one's own, whose numbers don't reveal those of this one. Callable from any thread.
/// It follows from the seed if one was set.
uint64_t NewSeed();

/// Runs `draws` with that seed. Numbers drawn afterwards don't depend on it.
void Repeat(uint64_t seed, const std::function<void()>& draws);

/// Random bytes that nobody can guess, for keys and ids. Callable from any thread.
std::string Secret(size_t bytes);

}
