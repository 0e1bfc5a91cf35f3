// How the computer opponent sees distances: hundredths of the longest that there is.
#pragma once

namespace AiDistances {

constexpr int close = 19; // or less: within reach
constexpr int medium = 39;

}
