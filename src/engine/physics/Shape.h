// What colliders are made of: a turned box whose edges are rounded. A sphere has no box left inside its rounding, and
// a capsule only a line, so one formula serves them all.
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
    Vec3 halfSize{0.0f}; // of the box inside
    float rounding = 0.0f;

    struct Surface
    {
        float distance; // below 0 inside
        Vec3 normal;
    };
    /// The surface nearest to a point.
    Surface NearestTo(Vec3 point) const;
    /// How far along a ray it enters; none when it misses, or begins inside.
    std::optional<float> EnteredBy(const Ray& ray) const;

    /// With the rounding around them, they reach as far as the shape does.
    std::array<Vec3, 8> Corners() const;
    bool operator==(const Shape&) const = default;
    float BoundingRadius() const { return glm::length(halfSize) + rounding; }
};
