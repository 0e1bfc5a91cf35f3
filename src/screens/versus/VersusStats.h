// The player's numbers in what he plays of versus: as they were before the last win, and what it has made of them.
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
    // What a boost has added to that comes apart.
    std::string boost = {}, withoutBoost = {};
};
std::vector<Stat> Current();

/// The places that are left over stay empty.
void Show(const std::vector<Ref<PanelMenuVersusStatObject>>& places, bool asBefore);

}
