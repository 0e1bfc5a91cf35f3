// Files that developers place among the logs, to try a match under other conditions. Some things can't be switched off,
// since every match needs them: the joiner sees the ring mirrored, submissions are decided by taps, and props follow
// the fight's steps. Whether both devices compute a match is chosen in the lobby, with LocalMpRollbackBadge.
#pragma once

#include <string>
#include <vector>

namespace LockstepSwitches {

bool IsOn(const char* file);
/// The words of the file, separated by white space; empty without the file.
std::vector<std::string> Read(const char* file);
std::vector<std::string> Words(const std::string& text);

}
