// Distances as the computer opponent sees them: hundredths of the longest possible distance.
#pragma once

namespace AiDistances {

constexpr int close = 19; // up to this distance, the opponent is within reach
constexpr int medium = 39;

}
