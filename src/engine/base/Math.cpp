/*
 * Converts between the forms of a rotation or pose and steps angles towards a target. FromEuler
 * and ToEuler share one turning order, so a change to one needs the same change in the other.
 */
#include "engine/base/Math.h"

#include <cmath>
#include <limits>

Mat4 ToMatrix(const Pose& pose)
{
    Mat4 matrix = glm::mat4_cast(pose.rotation);
    // The first three columns are the turned axes, so scaling them applies the scale before the
    // rotation.
    for (int axis = 0; axis < 3; ++axis) matrix[axis] *= pose.scale[axis];
    matrix[3] = Vec4(pose.position, 1.0f);
    return matrix;
}

Pose Blend(const Pose& from, const Pose& to, float weight)
{
    return {glm::mix(from.position, to.position, weight), glm::slerp(from.rotation, to.rotation, weight),
            glm::mix(from.scale, to.scale, weight)};
}

Quat FromEuler(Vec3 degrees)
{
    return glm::angleAxis(Radians(degrees.y), Vec3(0, 1, 0)) * glm::angleAxis(Radians(degrees.x), Vec3(1, 0, 0)) *
           glm::angleAxis(Radians(degrees.z), Vec3(0, 0, 1));
}

Vec3 ToEuler(Quat rotation)
{
    // Reads the angles from the matrix Ry * Rx * Rz.
    const glm::mat3 m = glm::mat3_cast(rotation);
    float sinX = -m[2][1];
    // At 90 degrees up or down, y and z turn about the same axis, so z is set to 0 and y takes the
    // whole turn.
    if (std::abs(sinX) > 0.99999f) return {std::copysign(90.0f, sinX), Degrees(std::atan2(-m[0][2], m[0][0])), 0.0f};
    return {Degrees(std::asin(sinX)), Degrees(std::atan2(m[2][0], m[2][2])), Degrees(std::atan2(m[0][1], m[1][1]))};
}

Quat TurnTowards(Vec3 direction, Vec3 up)
{
    float length = glm::length(direction);
    if (length < 1e-6f) return Quat(1.0f, 0.0f, 0.0f, 0.0f);
    Vec3 z = direction / length, x = glm::cross(up, z);
    // If the direction is straight up or down, any x axis will do.
    x = glm::dot(x, x) > 1e-8f ? glm::normalize(x) : glm::normalize(glm::cross(Vec3(0.0f, 0.0f, 1.0f), z));
    return glm::quat_cast(glm::mat3(x, glm::cross(z, x), z));
}

float AngleBetween(float from, float to)
{
    // From 350 to 10, fmod gives -340, which becomes 20; exactly -180 becomes 180.
    float way = std::fmod(to - from, 360.0f);
    if (way > 180.0f) return way - 360.0f;
    return way <= -180.0f ? way + 360.0f : way;
}

Vec3 SmoothDampAngles(Vec3 from, Vec3 to, Vec3& velocity, float smoothSeconds, float stepSeconds)
{
    // The target is `from` plus the shorter way, so 350 heading for 10 moves towards 370, and the
    // result isn't wrapped.
    Vec3 way(AngleBetween(from.x, to.x), AngleBetween(from.y, to.y), AngleBetween(from.z, to.z));
    // Each axis moves by itself, so an axis that has arrived stays there while the others go on.
    for (int axis = 0; axis < 3; ++axis)
        from[axis] = SmoothDamp(from[axis], from[axis] + way[axis], velocity[axis], smoothSeconds, stepSeconds);
    return from;
}

int32_t ToInt(float value)
{
    if (std::isnan(value)) return 0;
    // A float can't hold 2147483647, so the limit is the next power of two; casting a number
    // beyond the range would be undefined.
    if (value >= 2147483648.0f) return std::numeric_limits<int32_t>::max();
    if (value <= -2147483648.0f) return std::numeric_limits<int32_t>::min();
    return static_cast<int32_t>(value);
}
