// How skin changes its shape while limbs move: muscles bulge, and folds open and close. Joints alone would let a
// shoulder collapse. Each limb brings out a few changes, each of them as far as the limb points in its direction.
#pragma once

#include "engine/base/Math.h"

#include <array>
#include <cstdint>
#include <span>
#include <string>

/// The changes of one vertex. All belong to the same limb.
struct Flex
{
    static constexpr size_t changes = 8;
    static constexpr size_t mostLimbs = 4;
    static constexpr float largest = 511.0f; // that ten bits with a sign can hold
    static constexpr float reach = 0.2f;     // metres of the greatest move
    static constexpr float turn = 2.0f;      // the greatest change of a normal

    /// For each change, how it moves the vertex and how it changes the normal: ten bits for x, y and z each. The
    /// highest bits of the first number say which limb brings the changes out. The scene's shader reads the same.
    std::array<uint32_t, changes * 2> numbers{};

    /// How far each limb brings out its changes.
    using Amounts = std::array<Vec4, mostLimbs * changes / 4>;
    /// Changes a vertex's place and normal.
    void Apply(std::span<const Vec4> amounts, Vec3& place, Vec3& normal) const;
};

/// A limb that changes the skin around it.
struct FlexLimb
{
    std::string joint;
    size_t bone = 0;                           // the joint's number in the skin
    Vec3 along{0.0f};                          // where the limb points in the pose in which the mesh was made
    std::array<Vec3, Flex::changes> towards{}; // where it points when each change is full

    /// How far the limb brings out a change when its joint is turned like this.
    float AmountOf(size_t change, Quat turn) const;
};
