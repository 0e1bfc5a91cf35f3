/*
 * Forwards to the standard library and glm, and settles the inputs those leave open.
 */
#include "determinism/services/EngineDeterministicMath.h"

#include <algorithm>
#include <cmath>

float EngineDeterministicMath::Pow(float x, float y) const { return std::pow(x, y); }
float EngineDeterministicMath::PowInt(float x, int n) const
{
    // Computes in double and rounds to float once, at the end.
    return static_cast<float>(std::pow(static_cast<double>(x), static_cast<double>(n)));
}
float EngineDeterministicMath::Sin(float radians) const { return std::sin(radians); }
float EngineDeterministicMath::Cos(float radians) const { return std::cos(radians); }

Quat EngineDeterministicMath::AngleAxis(float degrees, Vec3 axis) const
{
    float length = glm::length(axis);
    // An axis of length zero has no direction, so the result is the identity rotation.
    return length > 0.0f ? glm::angleAxis(Radians(degrees), axis / length) : Quat(1.0f, 0.0f, 0.0f, 0.0f);
}
Quat EngineDeterministicMath::Slerp(Quat a, Quat b, float t) const
{
    // Keeps t within the two ends: 1.3 gives b.
    return glm::slerp(a, b, std::clamp(t, 0.0f, 1.0f));
}
