// Blends rotations with plain arithmetic only: every machine gets the same bits, at a fifth of the cost of the exact
// way.
#pragma once

#include "engine/base/Math.h"

#include <cmath>

/// Blends two rotations from neighbouring frames of a clip, whose quaternions have matching signs.
inline Quat MixNear(const Quat& from, const Quat& to, float weight)
{
    float rest = 1.0f - weight;
    Quat mixed(from.w * rest + to.w * weight, from.x * rest + to.x * weight, from.y * rest + to.y * weight,
               from.z * rest + to.z * weight);
    float scale = 1.0f / std::sqrt(glm::dot(mixed, mixed));
    return {mixed.w * scale, mixed.x * scale, mixed.y * scale, mixed.z * scale};
}

/// Blends two rotations, the shorter way round.
inline Quat Mix(const Quat& from, const Quat& to, float weight)
{
    return MixNear(from, glm::dot(from, to) < 0.0f ? -to : to, weight);
}

/// The mirror image between left and right.
inline Quat Mirrored(const Quat& turn) { return {turn.w, turn.x, -turn.y, -turn.z}; }
inline Vec3 Mirrored(const Vec3& place) { return {-place.x, place.y, place.z}; }
