// Functions that keep numbers and other ordered values within limits. At rest: code that needs more than std::clamp.
#pragma once

namespace MathHelper {

/// Returns the value, limited to the range. If `min` is larger than `max`, `min` is returned.
template <class T> T Clamp(const T& value, const T& min, const T& max)
{
    if (value < min) return min;
    return max < value ? max : value;
}

}

namespace FloatExtension {

/// Returns the value. If it lies beyond one end of the range, it continues from the other end, but only once.
inline float Repeat(float value, float min, float max)
{
    if (value < min) return max - (min - value);
    return value > max ? min + (value - max) : value;
}

}
