// For developers: whom no blow hurts for long. By the numbers of the players, less one.
#pragma once

#include <array>

inline constinit std::array<bool, 2> isInvulnerable{};
