// Which platform the program runs on, as the services ask for it.
#pragma once

#include "services/platform/Plateform.h"

#include <string>

namespace Util {

Plateform GetRuntimePlatform();
bool IsEditor();
/// The operating system in words.
std::string SetPlatform();

}
