// The shape of colliders: a rotated box with rounded edges. A sphere is a box without size, and a capsule a line, so
// one formula serves them all.
#pragma once

#include "engine/base/Math.h"

#include <glm/geometric.hpp>

#include <array>
#include <optional>

struct Ray;

struct Shape
{
    Vec3 center{0.0f};
    Quat rotation{1.0f, 0.0f, 0.0f, 0.0f};
    Vec3 halfSize{0.0f}; // half the size of the box inside the rounding
    float rounding = 0.0f;

    struct Surface
    {
        float distance; // distance of the point from the surface; below 0 if the point is inside
        Vec3 normal;
    };
    /// The surface nearest to a point.
    Surface NearestTo(Vec3 point) const;
    /// Distance along the ray at which it enters the shape; absent if it misses, or starts inside.
    std::optional<float> EnteredBy(const Ray& ray) const;

    /// The corners of the inner box. The shape's surface is rounded, and lies outside this box by `rounding`.
    std::array<Vec3, 8> Corners() const;
    bool operator==(const Shape&) const = default;
    float BoundingRadius() const { return glm::length(halfSize) + rounding; }
};
