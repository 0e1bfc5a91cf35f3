// The motion of one clip, sampled at even intervals and stored as whole numbers. It is read with plain arithmetic, so
// that every device with the same table gets the same motion, to the last bit. A finished table never changes.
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
    static constexpr int SamplesPerSecond = 120; // a table has at least so many samples for each second of its clip
    static constexpr float Unit = 1.0f / 65536.0f;

    TableKind kind;
    int N;        // number of intervals between samples, so there is one sample more
    float Step;   // seconds between samples
    float Length; // length of the clip in seconds
    int Bones;    // number of bones in every sample; 0 in a ClipTable
    std::vector<int32_t> values;

    /// Converts a value to the whole numbers of the table. It is rounded to the nearest one; halves to the even one.
    static int32_t ToUnits(double value);
    uint64_t ContentHash() const;

    /// Returns the table's values in one or several groups. In each group, a value differs only a little from the one
    /// that stands Stride() places later: that is the same value in the next sample.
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

/// The places of the bones under a fighter's hit boxes, relative to the fighter's model. All bones of the first sample
/// come first, then those of the second one, and so on.
struct BoneTable final : MotionTable
{
    BoneTable(float clipLength, int boneCount) : MotionTable(TableKind::Bones, clipLength, boneCount) {}
    Vec3 BoneAt(int bone, float seconds) const;
};
