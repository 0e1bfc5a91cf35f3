// Returns the platform on which the program runs, in the services' terms.
#pragma once

#include "services/platform/Plateform.h"

#include <string>

namespace Util {

Plateform GetRuntimePlatform();
bool IsEditor(); // At rest: nothing calls this yet
/// Returns the name of the operating system.
std::string SetPlatform(); // At rest: nothing calls this yet

}
