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

/// Replaces the file in one step, so that a crash or a power cut leaves either the old or the new one. Creates the
/// folder if needed, and waits for the disk. Failures are logged.
[[nodiscard]] bool Write(const std::string& path, std::string_view bytes);
[[nodiscard]] bool Append(const std::string& path, std::string_view bytes);

bool Exists(const std::string& path);
/// Deletes a file. False if it doesn't exist or can't be deleted.
bool Delete(const std::string& path);
/// Renames a file that can't be read to "<name>.damaged", or "<name>.damaged-2" if that exists, so that it isn't
/// overwritten. `problem` goes into the log.
void SetAside(const std::string& path, std::string_view problem);

/// For files that are written piece by piece: returns a temporary path beside the file. MoveIntoPlace then replaces the
/// file by the finished one, as Write does.
std::string TemporaryFor(const std::string& path);
[[nodiscard]] bool MoveIntoPlace(const std::string& temporary, const std::string& path);
/// Deletes the temporary files that the game has left below the folder when it was killed.
void DeleteTemporaries(const std::string& folder);

/// The names of the files in the folder, with their endings and sorted; subfolders are left out.
std::vector<std::string> List(const std::string& folder);
/// All files below the folder, as sorted paths relative to it.
std::vector<std::string> ListDeep(const std::string& folder);

/// Whether a relative path with forward slashes stays inside its folder.
bool IsInside(std::string_view relativePath);

}
