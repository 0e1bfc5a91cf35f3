#include "engine/physics/Shape.h"

#include "engine/render/Camera.h"

#include <glm/common.hpp>
#include <glm/geometric.hpp>

#include <algorithm>
#include <limits>

static int LargestOf(Vec3 v) { return v.x >= v.y && v.x >= v.z ? 0 : v.y >= v.z ? 1 : 2; }

Shape::Surface Shape::NearestTo(Vec3 point) const
{
    Vec3 local = glm::conjugate(rotation) * (point - center);
    Vec3 beyond = glm::abs(local) - halfSize; // on each axis, how far the point lies outside the box; below 0: inside
    Vec3 side(std::copysign(1.0f, local.x), std::copysign(1.0f, local.y), std::copysign(1.0f, local.z));

    Vec3 outside = glm::max(beyond, Vec3(0.0f));
    if (float distance = glm::length(outside); distance > 1e-6f)
        return {distance - rounding, rotation * (outside / distance * side)};
    int axis = LargestOf(beyond); // inside the box, the nearest way out leads along this axis
    Vec3 normal(0.0f);
    normal[axis] = side[axis];
    return {beyond[axis] - rounding, rotation * normal};
}

std::optional<float> Shape::EnteredBy(const Ray& ray) const
{
    // First, finds where the ray enters the box around the shape, whose edges aren't rounded. For this, the ray is
    // turned into the shape's own axes.
    Vec3 origin = glm::conjugate(rotation) * (ray.origin - center);
    Vec3 direction = glm::conjugate(rotation) * ray.direction;
    float enter = 0.0f, leave = std::numeric_limits<float>::max();
    for (int axis = 0; axis < 3; ++axis) {
        float reach = halfSize[axis] + rounding;
        if (direction[axis] == 0.0f) {
            if (std::abs(origin[axis]) > reach) return std::nullopt;
            continue;
        }
        float first = (-reach - origin[axis]) / direction[axis];
        float second = (reach - origin[axis]) / direction[axis];
        enter = std::max(enter, std::min(first, second));
        leave = std::min(leave, std::max(first, second));
    }
    if (enter > leave) return std::nullopt;

    // The surface is nowhere nearer than the measured distance. So the ray can be followed that far, again and again,
    // until it reaches the surface.
    constexpr float closeEnough = 1e-4f;
    if (NearestTo(ray.origin).distance < 0.0f) return std::nullopt;
    for (int step = 0; step < 100 && enter <= leave; ++step) {
        float free = NearestTo(ray.origin + ray.direction * enter).distance;
        if (free <= closeEnough) return enter;
        enter += free;
    }
    return std::nullopt;
}

std::array<Vec3, 8> Shape::Corners() const
{
    std::array<Vec3, 8> corners;
    for (unsigned i = 0; i < 8; ++i) {
        Vec3 side(i & 1 ? 1.0f : -1.0f, i & 2 ? 1.0f : -1.0f, i & 4 ? 1.0f : -1.0f);
        corners[i] = center + rotation * (side * halfSize);
    }
    return corners;
}
