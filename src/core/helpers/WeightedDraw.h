// Draws one of several things by their weights, with the program's own random numbers.
#pragma once

#include "engine/base/Random.h"

#include <iterator>

/// An iterator; the end where nothing is in the list. Where nothing weighs anything, the first one.
template <class List, class WeightOf> auto DrawByWeight(List& list, const WeightOf& weightOf)
{
    double total = 0.0;
    for (const auto& one : list) total += static_cast<double>(weightOf(one));
    double drawn = static_cast<double>(Random::Value()) * total;
    for (auto one = std::begin(list); one != std::end(list); ++one) {
        drawn -= static_cast<double>(weightOf(*one));
        if (drawn < 0.0) return one;
    }
    return std::begin(list);
}
