#pragma once

#include <cmath>

/// A number between 0 and 1 that looks random. It is only for drawing, and mustn't disturb the fight's numbers.
inline float Scattered(float seed)
{
    const float value = std::sin(seed * 12.9898f) * 43758.547f;
    return value - std::floor(value);
}
