#include "engine/anim/Reach.h"

#include "engine/scene/SceneObject.h"

#include <glm/gtx/quaternion.hpp>

#include <algorithm>
#include <cmath>

Vec3 Towards(Vec3 from, Vec3 to, float most)
{
    const Vec3 way = to - from;
    return from + way * std::min(most / std::max(glm::length(way), 1e-4f), 1.0f);
}

float Towards(float from, float to, float most) { return std::clamp(to, from - most, from + most); }

void PointTo(SceneObject& joint, Vec3 from, Vec3 to)
{
    const Vec3 at = joint.Position();
    const Quat turn = glm::rotation(glm::normalize(from - at), glm::normalize(to - at));
    joint.SetRotation(turn * joint.Rotation());
}

void ReachFor(Vec3 place, SceneObject& upper, SceneObject& lower, SceneObject& end)
{
    constexpr float nearlyStraight = 0.999f, shortest = 0.01f;
    const Quat facing = end.Rotation();
    const Vec3 start = upper.Position(), middle = lower.Position(), before = end.Position() - start;
    const float first = glm::distance(start, middle), second = glm::distance(middle, end.Position());
    Vec3 way = place - start;
    if (glm::length(before) < shortest) return;
    // If `place` is close to the limb's root, the limb would swing about wildly. So `end` then keeps a distance from
    // the root, in the direction in which it was before.
    constexpr float folded = 0.4f; // least distance between `end` and the root, as a part of the limb's length
    const float nearest = std::min(folded * (first + second), glm::length(before));
    if (const float missing = nearest - glm::length(way); missing > 0.0f) way += glm::normalize(before) * missing;
    if (glm::length(way) < shortest) return;
    const float distance =
        std::clamp(glm::length(way), std::abs(first - second) + shortest, (first + second) * nearlyStraight);
    const Vec3 along = glm::normalize(way);
    // The whole limb turns first. Otherwise, the middle joint would change sides when `end` moves past it.
    const Vec3 bent = glm::rotation(glm::normalize(before), along) * (middle - start);
    const Vec3 aside = bent - along * glm::dot(bent, along);
    if (glm::length(aside) < 1e-4f) return; // a straight limb has no side to bend to
    const float ahead = (first * first - second * second + distance * distance) / (2.0f * distance);
    const float out = std::sqrt(std::max(first * first - ahead * ahead, 0.0f));
    PointTo(upper, middle, start + along * ahead + glm::normalize(aside) * out);
    PointTo(lower, end.Position(), start + along * distance);
    end.SetRotation(facing);
}
