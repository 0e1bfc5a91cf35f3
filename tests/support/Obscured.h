// Finds what a player can't see or press because something else lies over it, as on a page whose parts were moved
// without a look at all pages that use them.
#pragma once

#include <string>
#include <vector>

namespace Obscured {

/// Returns one sentence for each text, picture and control that is covered now. What lies behind an open popup doesn't
/// count.
std::vector<std::string> Find();

}
