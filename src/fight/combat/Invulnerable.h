// For developers: fighters whom blows don't hurt, by player number less one.
#pragma once

#include <array>

inline constinit std::array<bool, 2> isInvulnerable{};
