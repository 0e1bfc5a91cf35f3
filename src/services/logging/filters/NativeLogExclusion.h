// Keeps engine log lines that are known noise from the console and from whoever listens. Which they are says the
// packaged file "qv-log-exclude"; without one, every line counts.
#pragma once

#include <cstdint>
#include <map>
#include <string>

namespace NativeLogExclusion {

void Install();
void Uninstall();
/// How many lines each reason has kept out.
std::map<std::string, int64_t> GetSuppressedCounts();

}
