/*
 * Checks a network's sizes and computes its answers layer by layer. A network has to pass the
 * check first, because the computation walks through the weights without testing their number.
 */
#include "fight/ai/agents/DenseNetwork.h"

#include "engine/base/Fields.h"

#include <algorithm>

void DenseLayer::Describe(Fields& f) { MEMBERS(f, biases, weights); }
void DenseNetwork::Describe(Fields& f) { MEMBERS(f, layers); }

bool DenseNetwork::Fits(size_t inputs, size_t outputs) const
{
    size_t before = inputs;
    for (const DenseLayer& layer : layers) {
        // A layer of 32 numbers behind 67 inputs needs 32 * 67 = 2144 weights.
        if (layer.biases.empty() || layer.weights.size() != layer.biases.size() * before) return false;
        before = layer.biases.size();
    }
    return !layers.empty() && before == outputs;
}

std::vector<float> DenseNetwork::Answer(std::span<const float> inputs) const
{
    std::vector<float> numbers(inputs.begin(), inputs.end());
    for (const DenseLayer& layer : layers) {
        std::vector<float> next = layer.biases;
        const float* weight = layer.weights.data();
        for (float& number : next)
            for (const float before : numbers) number += *weight++ * before;
        // Negative numbers become 0 between layers, but the last layer keeps its sign, which
        // callers read.
        if (&layer != &layers.back())
            for (float& number : next) number = std::max(number, 0.0f);
        numbers = std::move(next);
    }
    return numbers;
}
