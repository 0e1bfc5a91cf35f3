// A small trained neural network, as its file describes it: layers in which each number depends on all numbers of the
// layer before. It gives the same answers on every device.
#pragma once

#include "engine/data/DataAsset.h"

#include <span>
#include <vector>

struct DenseLayer
{
    std::vector<float> biases;  // a constant for each number of the layer, which is added to it
    std::vector<float> weights; // factors: for each number of the layer, one for each number of the layer before
    void Describe(Fields& f);
};

class DenseNetwork : public DataAsset
{
public:
    std::vector<DenseLayer> layers;

    /// Whether the layers fit together, with these numbers of inputs and outputs.
    bool Fits(size_t inputs, size_t outputs) const;
    /// The network's outputs for these inputs. An output above 0 means yes.
    std::vector<float> Answer(std::span<const float> inputs) const;

    void Describe(Fields& f) override;
};
