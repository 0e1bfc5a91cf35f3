// The player's numbers in a versus mode or event: before the last win, and after it.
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
    // the amount that a boost has added, and the value without this amount; empty if there is no boost
    std::string boost = {}, withoutBoost = {};
};
std::vector<Stat> Current();

/// Shows the numbers in these places; places that aren't needed stay empty. `asBefore`: shows the values before the
/// last win.
void Show(const std::vector<Ref<PanelMenuVersusStatObject>>& places, bool asBefore);

}
