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
/// Turns z that way, with y as near to up as it goes. None for a direction without length.
Quat TurnTowards(Vec3 direction, Vec3 up = {0.0f, 1.0f, 0.0f});

/// Truncates towards zero; what does not fit, and what is no number, saturates the same way on every machine.
int32_t ToInt(float value);
