// Records which function asked for each random number of a run, to find where two runs begin to use other ones. The
// numbers themselves come from the run's own source.
#pragma once

#include "determinism/services/IRandomSource.h"

#include <fstream>
#include <functional>
#include <memory>
#include <string>

class RngSiteRecorder : public IRandomSource
{
public:
    /// `relativeFrame` returns the number of steps since the round began.
    RngSiteRecorder(std::shared_ptr<IRandomSource> inner, std::function<int()> relativeFrame, const std::string& path);
    const std::shared_ptr<IRandomSource>& Inner() const { return _inner; }

    int Range(int minInclusive, int maxExclusive) override;
    float Range(float minInclusive, float maxInclusive) override;
    float Value() override;
    int64_t DrawCount() const override { return _inner->DrawCount(); }
    void Reset(uint64_t seed) override;
    void Describe(Fields& f) override;

private:
    void Record();

    std::shared_ptr<IRandomSource> _inner;
    std::function<int()> _relFrame;
    std::ofstream _writer;
};
