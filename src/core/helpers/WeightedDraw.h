// Draws one of several items by their weights, with the program's own random numbers.
#pragma once

#include "engine/base/Random.h"

#include <algorithm>
#include <iterator>

/// Chooses an item at random and returns an iterator to it; the list's end if the list is empty. Items with a weight
/// below 0 are left out. If all others weigh 0, the first of them is returned; if all are left out, the list's first
/// item.
template <class List, class WeightOf> auto DrawByWeight(List& list, const WeightOf& weightOf)
{
    auto weigh = [&](const auto& one) { return static_cast<double>(weightOf(one)); };
    double total = 0.0;
    for (const auto& one : list) total += std::max(weigh(one), 0.0);
    double drawn = static_cast<double>(Random::Value()) * total;
    for (auto one = std::begin(list); one != std::end(list); ++one) {
        drawn -= std::max(weigh(*one), 0.0);
        if (drawn < 0.0) return one;
    }
    auto first = std::find_if(std::begin(list), std::end(list), [&](const auto& one) { return weigh(one) >= 0.0; });
    return first == std::end(list) ? std::begin(list) : first;
}
