// Files that the game still has after a restart, by their path inside one folder: the user's data folder, unless the
// options name another.
#pragma once

#include "engine/base/Result.h"

#include <string>
#include <string_view>
#include <vector>

namespace Storage {

/// Claims a folder for this program, so that two games that are open at once don't write into each other's saves: the
/// chosen folder, or the user's first free one. False if the chosen one is taken, which is logged.
[[nodiscard]] bool Claim(const std::string& chosenFolder);
/// Whether another running copy of the game uses the user's own folder, so that this one runs without the player's
/// progress.
bool IsBesideAnotherGame();

/// Returns the folder's path without a slash at the end.
std::string Folder();
/// The full path of a file in the data folder. A path that leaves the folder is a programmer's mistake; check texts
/// from outside with Files::IsInside first.
std::string PathOf(std::string_view path);

[[nodiscard]] Result<std::string> Read(std::string_view path);
/// Replaces the file in one step. A failure is logged.
[[nodiscard]] bool Write(std::string_view path, std::string_view bytes);
bool Exists(std::string_view path);
bool Delete(std::string_view path);
std::vector<std::string> List(std::string_view folder);

}
