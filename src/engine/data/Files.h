// Whole files by their full path. Nothing here throws; Storage and Resources know where the game's own files lie.
#pragma once

#include "engine/base/Result.h"

#include <cstddef>
#include <string>
#include <string_view>
#include <vector>

namespace Files {

inline constexpr size_t largestRead = size_t{1} << 30;

[[nodiscard]] Result<std::string> Read(const std::string& path, size_t maxBytes = largestRead);

/// Replaces the file in one step, so that a crash or a power cut leaves the old one or the new one; makes the folder
/// first. It waits for the disk. A failure is logged.
[[nodiscard]] bool Write(const std::string& path, std::string_view bytes);
[[nodiscard]] bool Append(const std::string& path, std::string_view bytes);

bool Exists(const std::string& path);
/// False when there was none, or it can't be deleted.
bool Delete(const std::string& path);
/// Keeps a file that can't be read as "<name>.damaged", or "<name>.damaged-2" beside an older one, so that what is
/// written in its place loses nothing. The log tells the problem.
void SetAside(const std::string& path, std::string_view problem);

/// For what isn't written in one go: a name beside the file for its parts, and the step that puts the whole in place,
/// as Write does it.
std::string TemporaryFor(const std::string& path);
[[nodiscard]] bool PutInPlace(const std::string& temporary, const std::string& path);
/// What runs that were killed left of these below the folder.
void DeleteTemporaries(const std::string& folder);

/// Names with endings, sorted; folders are left out.
std::vector<std::string> List(const std::string& folder);
/// The files at every depth below the folder, by their paths from there, sorted.
std::vector<std::string> ListDeep(const std::string& folder);

/// Whether a relative path with forward slashes stays inside the folder that it counts from.
bool IsInside(std::string_view relativePath);

}
