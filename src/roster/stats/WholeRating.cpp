/*
 * Rounds up but ignores a tiny excess: 99.005 gives 99, while 99.02 gives 100.
 */
#include "roster/stats/WholeRating.h"

#include "engine/base/Math.h"

#include <cmath>

int WholeRating(float rating)
{
    constexpr float rounding = 0.01f;
    return ToInt(std::ceil(rating - rounding));
}
