// Files that developers place among the logs, to try a match under other conditions.
#pragma once

#include <string>
#include <vector>

namespace LockstepSwitches {

bool IsOn(const char* file);
/// The words of the file, separated by white space; empty without the file.
std::vector<std::string> Read(const char* file);
std::vector<std::string> Words(const std::string& text);

}
