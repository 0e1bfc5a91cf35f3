// Random numbers for everything that doesn't influence a fight. Main thread only.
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
/// Returns a number from 0 to 1, but never 1.
float Value();
/// Sets the seed. Without this call, the program has a different seed each time it runs.
void Start(uint64_t seed);
/// Returns a seed for another random generator, whose numbers then reveal nothing of this one's. If Start has set a
/// seed, the same seeds come each time the program runs. Callable from any thread.
uint64_t NewSeed();

/// Runs `draws` with that seed. Numbers drawn afterwards don't depend on it.
void Repeat(uint64_t seed, const std::function<void()>& draws);

/// At most 256 random bytes that nobody can guess, for keys and ids. Callable from any thread.
std::string Secret(size_t bytes);

}
