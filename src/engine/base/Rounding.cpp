#include "engine/base/Rounding.h"

#include "engine/base/Math.h"

#include <algorithm>
#include <cmath>

/// Returns the whole number next to `value` if they differ only by a rounding error; otherwise `value`.
static float Meant(float value)
{
    // largest rounding error after a few calculations: `error` as a part of the value, but never more than `most`
    constexpr float error = 2.5e-7f, most = 0.25f;
    const float whole = std::nearbyint(value);
    return std::abs(value - whole) <= std::min(std::abs(value) * error, most) ? whole : value;
}

int32_t RoundDown(float value) { return ToInt(std::floor(Meant(value))); }
int32_t RoundUp(float value) { return ToInt(std::ceil(Meant(value))); }

int32_t RoundDown(int32_t amount, float factor)
{
    return factor == 1.0f ? amount : RoundDown(factor * static_cast<float>(amount));
}
