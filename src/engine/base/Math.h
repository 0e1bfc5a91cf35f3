// The vector types of the whole program.
#pragma once

#include <glm/gtc/quaternion.hpp>
#include <glm/mat4x4.hpp>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <glm/vec4.hpp>

using Vec2 = glm::vec2;
using Vec3 = glm::vec3;
using Vec4 = glm::vec4;
using Quat = glm::quat;
using Mat4 = glm::mat4;

// In the world, x goes right, y up and z away from the viewer. Units are metres; angles that people write are in
// degrees.

constexpr float Pi = 3.14159265358979f;
constexpr float Radians(float degrees) { return degrees * (Pi / 180.0f); }
constexpr float Degrees(float radians) { return radians * (180.0f / Pi); }

/// Position, rotation and scale relative to a parent.
struct Pose
{
    Vec3 position{0.0f};
    Quat rotation{1.0f, 0.0f, 0.0f, 0.0f};
    Vec3 scale{1.0f};

    bool operator==(const Pose&) const = default;
};

Mat4 ToMatrix(const Pose& pose);
Pose Blend(const Pose& from, const Pose& to, float weight);
/// Angles in degrees, turned about z, then x, then y.
Quat FromEuler(Vec3 degrees);
Vec3 ToEuler(Quat rotation);
/// The rotation that turns the z axis towards `direction`, with y as near to `up` as possible. No rotation if
/// `direction` has no length.
Quat TurnTowards(Vec3 direction, Vec3 up = {0.0f, 1.0f, 0.0f});

/// The shorter way round between two angles in degrees: above -180, up to 180.
float AngleBetween(float from, float to);

/// One step of a spring that comes to rest on its target in about `smoothSeconds` and never passes it. The caller keeps
/// the velocity, which starts at 0.
template <class T> T SmoothDamp(T from, T to, T& velocity, float smoothSeconds, float stepSeconds)
{
    if (stepSeconds <= 0.0f) return from;
    float pull = 2.0f / glm::max(smoothSeconds, 0.0001f), x = pull * stepSeconds;
    float decay = 1.0f / (1.0f + x + 0.48f * x * x + 0.235f * x * x * x); // nearly e to the power of -x
    T rest = from - to, change = (velocity + pull * rest) * stepSeconds;
    T next = to + (rest + change) * decay;
    bool isPast = glm::dot(-rest, next - to) > 0.0f;
    velocity = isPast ? T(0.0f) : (velocity - pull * change) * decay;
    return isPast ? to : next;
}
/// One step of a spring that swings about its target, `swings` times a second, until it rests there. With more
/// `damping` (0 to less than 1), it rests sooner. The caller keeps the velocity.
template <class T> T SwingTo(T from, T to, T& velocity, float swings, float damping, float stepSeconds)
{
    const float pace = 2.0f * Pi * swings, freePace = pace * glm::sqrt(1.0f - damping * damping);
    const float angle = freePace * stepSeconds, decay = glm::exp(-damping * pace * stepSeconds);
    const T away = from - to, push = velocity + damping * pace * away;
    const T next = (away * glm::cos(angle) + push / freePace * glm::sin(angle)) * decay;
    velocity = (push * glm::cos(angle) - away * freePace * glm::sin(angle)) * decay - damping * pace * next;
    return to + next;
}
/// SmoothDamp for angles in degrees, each the shorter way round.
// At rest: nothing calls this yet
Vec3 SmoothDampAngles(Vec3 from, Vec3 to, Vec3& velocity, float smoothSeconds, float stepSeconds);

/// Cuts off the fraction. A number that doesn't fit becomes the nearest one that does, and NaN becomes 0, on every
/// machine.
int32_t ToInt(float value);
