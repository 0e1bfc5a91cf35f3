// The leagues that somebody has written for these servers.
#pragma once

#include "engine/data/Json.h"

#include <string>

namespace Servers {

/// What makes no sense in that file of leagues. Games read them in the same way, and say nothing of it here.
void TellOfSlips(const std::string& path, const Json& leagues);

}
