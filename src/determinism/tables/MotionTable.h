// The motion of one clip, sampled once on an even grid and kept in whole numbers. It is read back with plain
// arithmetic, so that everybody who holds the same table sees the same motion, to the last bit. A finished table never
// changes.
#pragma once

#include "engine/base/Math.h"

#include <span>
#include <string>
#include <vector>

enum class TableKind : uint8_t
{
    Root,
    Bones
};

struct MotionTable
{
    static constexpr int SamplesPerSecond = 120; // at least
    static constexpr float Unit = 1.0f / 65536.0f;

    TableKind kind;
    int N;        // intervals; a sample stands at both ends of each
    float Step;   // seconds between samples
    float Length; // of the clip, in seconds
    int Bones;    // in every sample; a root table has none
    std::vector<int32_t> values;

    /// In the clip's own units to the nearest whole one, the even one where both are as near.
    static int32_t ToUnits(double value);
    uint64_t ContentHash() const;

    /// Stretches of values that change evenly from sample to sample. Neighbours in time lie `stride` values apart.
    std::vector<std::span<const int32_t>> Runs() const;
    size_t Stride() const;
    size_t ValueCount() const;

protected:
    MotionTable(TableKind tableKind, float clipLength, int boneCount);
};

/// How far the figure has come since the clip began: all values of x, then all of y and z.
struct ClipTable final : MotionTable
{
    explicit ClipTable(float clipLength) : MotionTable(TableKind::Root, clipLength, 0) {}
    int32_t& Value(int axis, int sample) { return values[static_cast<size_t>(axis * (N + 1) + sample)]; }
    Vec3 At(float seconds) const;
};

/// Where the bones under a fighter's hit boxes are, seen from its model: sample by sample, bone by bone.
struct BoneTable final : MotionTable
{
    BoneTable(float clipLength, int boneCount) : MotionTable(TableKind::Bones, clipLength, boneCount) {}
    Vec3 BoneAt(int bone, float seconds) const;
};
