// Files that developers put among the logs of matches, to try one out under other conditions.
#pragma once

#include <string>
#include <vector>

namespace LockstepSwitches {

bool IsOn(const char* file);
/// What stands in it, between white space; nothing without the file.
std::vector<std::string> Read(const char* file);
std::vector<std::string> Words(const std::string& text);

}
