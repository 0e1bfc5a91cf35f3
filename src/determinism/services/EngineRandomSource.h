// The random numbers of an ordinary fight: the program's own. This counts how many the fight has used.
#pragma once

#include "determinism/services/IRandomSource.h"

class EngineRandomSource final : public IRandomSource
{
public:
    int Range(int minInclusive, int maxExclusive) override;
    float Range(float minInclusive, float maxInclusive) override;
    float Value() override;
    int64_t DrawCount() const override { return _draws; }
    /// Only sets the count of used random numbers to 0. The numbers themselves go on, since they belong to the whole
    /// program.
    void Reset(uint64_t) override { _draws = 0; }
    void Describe(Fields& f) override;

private:
    int64_t _draws = 0;
};
