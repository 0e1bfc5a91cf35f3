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

/// Replaces the file in one step, so that a crash leaves the old one or the new one; makes the folder first.
/// A failure is logged.
[[nodiscard]] bool Write(const std::string& path, std::string_view bytes);
[[nodiscard]] bool Append(const std::string& path, std::string_view bytes);

bool Exists(const std::string& path);
/// False when there was none, or it can't be deleted.
bool Delete(const std::string& path);
/// Keeps a file that can't be read as "<name>.damaged", so that what is written in its place loses nothing.
void SetAside(const std::string& path);
/// Names with endings, sorted; folders are left out.
std::vector<std::string> List(const std::string& folder);
/// The files at every depth below the folder, by their paths from there, sorted.
std::vector<std::string> ListDeep(const std::string& folder);

/// Whether a relative path with forward slashes stays inside the folder that it counts from.
bool IsInside(std::string_view relativePath);

}
