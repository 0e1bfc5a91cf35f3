// The player's numbers in the mode or event: before the last win, and after it.
#pragma once

#include "engine/base/Ref.h"

#include <string>
#include <vector>

class PanelMenuVersusStatObject;

namespace VersusStats {

struct Stat
{
    const char* title;
    std::string before, now;
    std::string gain = {};
    // what a boost has added, and the value without it; empty if there is no boost
    std::string boost = {}, withoutBoost = {};
};
std::vector<Stat> Current();

/// Shows the numbers; places that are left over stay empty.
void Show(const std::vector<Ref<PanelMenuVersusStatObject>>& places, bool asBefore);

}
