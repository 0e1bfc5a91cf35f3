// Whether both fighters have come to rest after whatever happened last.
#pragma once

#include <string>

namespace CombatRest {

/// What still happens in the ring, for the log; empty once both fighters stand.
std::string ActivityInRing();
inline bool IsCalm() { return ActivityInRing().empty(); }
}
