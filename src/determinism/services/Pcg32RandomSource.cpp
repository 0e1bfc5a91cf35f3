/*
 * Produces the random numbers from a 64-bit state that is multiplied and incremented at each step.
 * Whole numbers go through NextBounded, fractions through Draw, and both take their bits from
 * NextUInt32. The draw count rises once per request, however many steps the request takes.
 */
#include "determinism/services/Pcg32RandomSource.h"

#include "engine/base/Fields.h"

#include <bit>

void Pcg32RandomSource::Describe(Fields& f) { MEMBERS(f, _state, _inc, _draws); }

void Pcg32RandomSource::Start(uint64_t seed, uint64_t stream)
{
    _inc = stream << 1 | 1;
    // The same as two steps from state 0, with the seed added between them.
    _state = (_inc + seed) * Multiplier + _inc;
    _draws = 0;
}

uint32_t Pcg32RandomSource::NextUInt32()
{
    uint64_t old = _state;
    _state = old * Multiplier + _inc;
    return std::rotr(static_cast<uint32_t>((old >> 18 ^ old) >> 27), static_cast<int>(old >> 59));
}

/// Returns a number below `range`; all have the same probability. For this, some random numbers must be skipped.
uint32_t Pcg32RandomSource::NextBounded(uint32_t range)
{
    uint64_t product = uint64_t{NextUInt32()} * range;
    if (static_cast<uint32_t>(product) < range) {
        // This is 2^32 modulo `range`: for 6 it is 4, so products whose low half is 0 to 3 are
        // drawn again.
        uint32_t unfair = (0 - range) % range;
        while (static_cast<uint32_t>(product) < unfair) product = uint64_t{NextUInt32()} * range;
    }
    return static_cast<uint32_t>(product >> 32);
}

int Pcg32RandomSource::Range(int minInclusive, int maxExclusive)
{
    // An empty range counts as a draw too, though it leaves the state alone.
    ++_draws;
    if (maxExclusive <= minInclusive) return minInclusive;
    uint32_t first = static_cast<uint32_t>(minInclusive);
    // Unsigned arithmetic wraps, so even a range wider than the largest int works.
    return static_cast<int>(first + NextBounded(static_cast<uint32_t>(maxExclusive) - first));
}

float Pcg32RandomSource::Draw()
{
    ++_draws;
    // A float holds 24 bits exactly, so nothing is rounded up to 1; the largest result is 1 -
    // 2^-24.
    return static_cast<float>(NextUInt32() >> 8) * 0x1p-24f;
}

float Pcg32RandomSource::Value() { return Draw(); }

float Pcg32RandomSource::Range(float minInclusive, float maxInclusive)
{
    return (maxInclusive - minInclusive) * Draw() + minInclusive;
}
