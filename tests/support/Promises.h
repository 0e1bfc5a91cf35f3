// Holds the numbers of a sentence against what it changes in the running fight.
#pragma once

#include <map>
#include <string>
#include <vector>

namespace Promises {

/// All that a text may speak of, by names that a reader understands.
using Figures = std::map<std::string, double>;
/// What both who are in the ring could do now: their blows, one by one, critical and blocked, their health and energy.
Figures Look();

struct Changes
{
    std::vector<std::pair<std::string, double>> percent, amounts; // amounts: health and seconds

    void Compare(const Figures& before, const Figures& after);
};

/// What is wrong with the sentence: its numbers that nothing keeps, beside those that did change. Empty where it is
/// true.
std::string Broken(const std::string& sentence, const Changes& changes);

}
