// Motion tables on the disk, one file each, so that a later fight reads them instead of baking them again. Whoever
// finds nothing here bakes: a missing or damaged file costs no more than that.
#pragma once

#include "determinism/tables/MotionTable.h"

#include <memory>
#include <optional>

namespace TableCache {

using Key = std::optional<std::string>; // absent for a clip that nobody can name

/// Once before every fight.
void CacheConfigure();
/// Fills a table made for the expected clip; false when there is none.
[[nodiscard]] bool CacheRead(const Key& key, MotionTable& expected);

// Written in the background.
void CacheBaked(const Key& key, std::shared_ptr<const MotionTable> table);

std::string CachePath(std::string_view key);
std::string CacheDescribe();
/// Deletes all tables of every version and tells how many there were.
std::string ClearPhoneCaches();

}
