// The leagues that an operator has written for these servers.
#pragma once

#include "engine/data/Json.h"

#include <string>

namespace Servers {

/// Reports mistakes in the file of leagues, since games silently skip what they can't read.
void TellOfSlips(const std::string& path, const Json& leagues);

}
