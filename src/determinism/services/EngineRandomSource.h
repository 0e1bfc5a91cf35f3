// The program's own random numbers, counted.
#pragma once

#include "determinism/services/IRandomSource.h"

class EngineRandomSource final : public IRandomSource
{
public:
    int Range(int minInclusive, int maxExclusive) override;
    float Range(float minInclusive, float maxInclusive) override;
    float Value() override;
    int64_t DrawCount() const override { return _draws; }
    /// Doesn't change the random numbers, since they belong to the whole program.
    void Reset(uint64_t) override { _draws = 0; }
    void Describe(Fields& f) override;

private:
    int64_t _draws = 0;
};
