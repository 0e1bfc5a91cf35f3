// A motion table as bytes, for files and for sending it to the other device.
#pragma once

#include "determinism/tables/MotionTable.h"
#include "engine/base/Result.h"

#include <string_view>

namespace TableFile {

inline constexpr int32_t CacheMagic = 0x31435444; // the letters "DTC1", with which the bytes of a table begin
// number of the files' format. It is a part of every table's key, so that a new format ignores old files.
inline constexpr int32_t CacheFormat = 3;
inline constexpr int32_t MostIntervals = 1048576;
inline constexpr int32_t MostBones = 64;

/// Returns a table as bytes. The key contains everything on which the table's values depend.
std::string CacheEncode(std::string_view key, const MotionTable& table);
/// Reads a table's values from the bytes into `expected`, which has its final size, but no values yet. Returns false if
/// the bytes belong to another table, a failure if they are damaged. Never takes more memory than the expected table
/// needs.
Result<bool> CacheDecode(std::string_view bytes, std::string_view key, MotionTable& expected);

}
