// Distances as the computer opponent sees them: hundredths of the longest possible distance.
#pragma once

namespace AiDistances {

constexpr int close = 19; // the fighters stand as close together as they do after a dash
constexpr int medium = 39;

}
