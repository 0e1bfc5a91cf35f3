// Removes lines that are known to be unimportant from the engine's log, for the console and for listeners. The packaged
// file "qv-log-exclude" describes them; without it, all lines are kept.
#pragma once

#include <cstdint>
#include <map>
#include <string>

namespace NativeLogExclusion {

void Install();
void Uninstall();
/// Returns how many lines were left out, by reason.
std::map<std::string, int64_t> GetSuppressedCounts();

}
