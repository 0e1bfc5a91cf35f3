// Compares the numbers that a text promises, such as that of an ability, with what really changes in the running fight.
#pragma once

#include <map>
#include <string>
#include <vector>

namespace Promises {

/// All numbers that a text may promise, by readable names.
using Figures = std::map<std::string, double>;
/// The current numbers of both wrestlers in the ring: the damage of each blow, critical and blocked, and their health
/// and energy.
Figures Look();

struct Changes
{
    // changes in percent, and changes as amounts of health or seconds, by their names
    std::vector<std::pair<std::string, double>> percent, amounts;

    void Compare(const Figures& before, const Figures& after);
};

/// Describes the sentence's numbers that don't match any change, with the real changes; empty if the sentence is true.
std::string Broken(const std::string& sentence, const Changes& changes);

}
