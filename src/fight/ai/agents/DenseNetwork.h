// A small trained neural network, as its file describes it: layers in which each number depends on all numbers of the
// layer before. It gives the same answers on every device.
#pragma once

#include "engine/data/DataAsset.h"

#include <span>
#include <vector>

struct DenseLayer
{
    std::vector<float> biases;  // one for each number of the layer
    std::vector<float> weights; // for each number of the layer, one for each number of the layer before
    void Describe(Fields& f);
};

class DenseNetwork : public DataAsset
{
public:
    std::vector<DenseLayer> layers;

    /// Whether its layers fit each other, so many numbers going in and coming out.
    bool Fits(size_t inputs, size_t outputs) const;
    /// Above 0: rather yes than no.
    std::vector<float> Answer(std::span<const float> inputs) const;

    void Describe(Fields& f) override;
};
