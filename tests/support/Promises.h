// Compares the numbers in a sentence with what it changes in the running fight.
#pragma once

#include <map>
#include <string>
#include <vector>

namespace Promises {

/// Everything that a text may promise, by readable names.
using Figures = std::map<std::string, double>;
/// The current figures of both wrestlers in the ring: each of their blows, critical and blocked, their health and
/// energy.
Figures Look();

struct Changes
{
    std::vector<std::pair<std::string, double>> percent, amounts; // amounts: health and seconds

    void Compare(const Figures& before, const Figures& after);
};

/// Describes the sentence's numbers that don't match any change, with the real changes; empty if the sentence is true.
std::string Broken(const std::string& sentence, const Changes& changes);

}
