// The random numbers of a run, by the method PCG32. Its state is three integers, which are saved with the fight. To get
// numbers without affecting the fight, save this state first and restore it afterwards.
#pragma once

#include "determinism/services/IRandomSource.h"

#include <cstdint>

class Pcg32RandomSource : public IRandomSource
{
public:
    static constexpr uint64_t Multiplier = 6364136223846793005;
    static constexpr uint64_t DefaultStream = 54;

    explicit Pcg32RandomSource(uint64_t seed, uint64_t stream = DefaultStream) { Start(seed, stream); }

    int Range(int minInclusive, int maxExclusive) override;
    float Range(float minInclusive, float maxInclusive) override;
    float Value() override;
    int64_t DrawCount() const override { return _draws; }
    void Reset(uint64_t seed) override { Start(seed, DefaultStream); }
    /// Returns the next 32 random bits, which DrawCount doesn't count.
    uint32_t NextUInt32();
    void Describe(Fields& f) override;

    uint64_t _state = 0;
    uint64_t _inc = 0; // the increment of PCG32, which is always odd
    int64_t _draws = 0;

private:
    void Start(uint64_t seed, uint64_t stream);
    uint32_t NextBounded(uint32_t range);
    float Draw();
};
