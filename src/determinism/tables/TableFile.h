// A motion table as bytes, for files and for sending it to the other device.
#pragma once

#include "determinism/tables/MotionTable.h"
#include "engine/base/Result.h"

#include <string_view>

namespace TableFile {

inline constexpr int32_t CacheMagic = 0x31435444; // "DTC1"
inline constexpr int32_t CacheFormat = 3;         // also a part of every key, so that a new format ignores old files
inline constexpr int32_t MostIntervals = 1048576;
inline constexpr int32_t MostBones = 64;

/// The key names what the table's values depend on.
std::string CacheEncode(std::string_view key, const MotionTable& table);
/// Fills a table that was made for the expected clip. False if the bytes hold another table; a failure if they are
/// damaged. Neither takes more memory than the expected table needs.
Result<bool> CacheDecode(std::string_view bytes, std::string_view key, MotionTable& expected);

}
