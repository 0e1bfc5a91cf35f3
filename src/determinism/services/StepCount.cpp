/*
 * Divides the wait by the step length; an infinite result counts as one step.
 */
#include "determinism/services/StepCount.h"

#include "engine/base/Math.h"

#include <algorithm>
#include <cmath>

int StepCount(float seconds, float fixedDeltaTime, float tolerance)
{
    // With tolerance 0.1, 2.05 steps become ceil(1.95) = 2.
    float steps = std::ceil(seconds / fixedDeltaTime - tolerance);
    return std::isinf(steps) ? 1 : std::max(ToInt(steps), 1);
}
