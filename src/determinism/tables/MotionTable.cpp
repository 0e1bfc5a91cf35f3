/*
 * Lays out the samples of a clip, converts values to whole numbers, and reads places between two
 * samples back as floats. The constructor fixes the number and spacing of samples, but leaves
 * `values` empty for others to fill. At and BoneAt find the two samples around a time and blend
 * them with Between, each for its own layout. Runs and Stride describe these layouts to code that
 * stores tables.
 */
#include "determinism/tables/MotionTable.h"

#include "engine/base/Fnv1a.h"

#include <algorithm>
#include <bit>
#include <cfloat>
#include <cmath>

static_assert(FLT_EVAL_METHOD == 0, "every operation is rounded on its own");

// The number of intervals is rounded up and the step fitted to it, so that the last sample falls
// on the clip's end: 0.51 s give 61.2, so 62 intervals of about 0.00823 s. A clip without length
// gets one interval of 1 s, so that no reader divides by zero. Step is computed from N, which must
// therefore stay declared before it.
MotionTable::MotionTable(TableKind tableKind, float clipLength, int boneCount)
    : kind(tableKind), N(std::max(1, ToInt(std::ceil(clipLength * static_cast<float>(SamplesPerSecond))))),
      Step(clipLength > 0.0f ? clipLength / static_cast<float>(N) : 1.0f), Length(clipLength), Bones(boneCount)
{}

int32_t MotionTable::ToUnits(double value)
{
    double rounded = std::nearbyint(value);
    // Clamped before the cast, since casting a double outside the range of int32_t is undefined.
    return static_cast<int32_t>(std::clamp(rounded, double{INT32_MIN}, double{INT32_MAX}));
}

size_t MotionTable::Stride() const { return kind == TableKind::Root ? 1 : static_cast<size_t>(Bones) * 3; }
size_t MotionTable::ValueCount() const
{
    return (static_cast<size_t>(N) + 1) * 3 * (kind == TableKind::Root ? 1 : static_cast<size_t>(Bones));
}

std::vector<std::span<const int32_t>> MotionTable::Runs() const
{
    std::span<const int32_t> all(values);
    if (kind == TableKind::Bones) return {all};
    size_t samples = all.size() / 3;
    return {all.first(samples), all.subspan(samples, samples), all.last(samples)};
}

uint64_t MotionTable::ContentHash() const
{
    uint64_t hash = Fnv1a::Offset64;
    // Feeds the lowest byte first, so that the hash doesn't depend on the byte order of the
    // device.
    auto add = [&](uint32_t value) {
        for (int shift = 0; shift < 32; shift += 8) hash = Fnv1a::Step64(hash, static_cast<std::byte>(value >> shift));
    };
    add(static_cast<uint32_t>(N));
    add(std::bit_cast<uint32_t>(Step));
    add(std::bit_cast<uint32_t>(Length));
    add(static_cast<uint32_t>(Bones));
    for (std::span<const int32_t> run : Runs()) {
        add(static_cast<uint32_t>(run.size()));
        for (int32_t value : run) add(static_cast<uint32_t>(value));
    }
    return hash;
}

/// Returns the value between two samples; `part` goes from 0 to 1. The whole numbers are subtracted first, since they
/// may be far larger than their difference.
static float Between(int32_t from, int32_t to, float part)
{
    // Unsigned numbers wrap around, where a signed subtraction could overflow, which is undefined.
    auto difference = static_cast<int32_t>(static_cast<uint32_t>(to) - static_cast<uint32_t>(from));
    return (part * static_cast<float>(difference) + static_cast<float>(from)) * MotionTable::Unit;
}

Vec3 ClipTable::At(float seconds) const
{
    if (seconds <= 0.0f) return Vec3(0.0f);
    float place = seconds / Step;
    // After the clip's end both indices are N, so the difference is 0 and the last sample is held,
    // however large `part` gets.
    int sample = std::min(ToInt(place), N);
    int next = std::min(sample + 1, N);
    float part = place - static_cast<float>(sample);
    auto along = [&](int axis) {
        // Each axis takes N + 1 places: with N = 60, x starts at 0, y at 61 and z at 122.
        const int32_t* of = values.data() + static_cast<ptrdiff_t>(axis) * (N + 1);
        return Between(of[sample], of[next], part);
    };
    return {along(0), along(1), along(2)};
}

Vec3 BoneTable::BoneAt(int bone, float seconds) const
{
    float place = seconds <= 0.0f ? 0.0f : seconds / Step;
    int sample = std::min(ToInt(place), N);
    int next = std::min(sample + 1, N);
    float part = place - static_cast<float>(sample);
    // With 10 bones, bone 1 of sample 2 starts at (2 * 10 + 1) * 3 = 63.
    const int32_t* from = values.data() + (static_cast<ptrdiff_t>(sample) * Bones + bone) * 3;
    const int32_t* to = values.data() + (static_cast<ptrdiff_t>(next) * Bones + bone) * 3;
    return {Between(from[0], to[0], part), Between(from[1], to[1], part), Between(from[2], to[2], part)};
}
