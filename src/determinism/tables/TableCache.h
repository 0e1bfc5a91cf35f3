// Motion tables on the disk, one file each, so that later fights read them instead of making them from the clips again.
// If a file is missing or damaged, its table is made again.
#pragma once

#include "determinism/tables/MotionTable.h"

#include <memory>
#include <optional>

namespace TableCache {

using Key = std::optional<std::string>; // the name of a table's file; absent for clips of unknown origin

/// Called before every fight: prepares the folder with the files.
void CacheConfigure();
/// Fills the empty table `expected` from its file. Returns false if there is none.
[[nodiscard]] bool CacheRead(const Key& key, MotionTable& expected);

// Writes a table that was just made from its clip to the disk, in the background.
void CacheBaked(const Key& key, std::shared_ptr<const MotionTable> table);

std::string CachePath(std::string_view key);
std::string CacheDescribe();
/// Deletes the tables of all versions, and returns a text with their number.
std::string ClearPhoneCaches();

}
