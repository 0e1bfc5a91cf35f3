// Motion tables on the disk, one file each, so that later fights read them instead of baking them again. A missing or
// damaged file only costs the time of another bake.
#pragma once

#include "determinism/tables/MotionTable.h"

#include <memory>
#include <optional>

namespace TableCache {

using Key = std::optional<std::string>; // names a table's file; absent for clips without a known source

/// Prepares the cache. Called once before every fight.
void CacheConfigure();
/// Fills the empty table `expected` from its file. Returns false if there is none.
[[nodiscard]] bool CacheRead(const Key& key, MotionTable& expected);

// Writes a baked table to the disk, in the background.
void CacheBaked(const Key& key, std::shared_ptr<const MotionTable> table);

std::string CachePath(std::string_view key);
std::string CacheDescribe();
/// Deletes the tables of all versions, and returns a text with their number.
std::string ClearPhoneCaches();

}
