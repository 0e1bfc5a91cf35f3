// A motion table as bytes: how it lies on the disk, and how it travels to the other device.
#pragma once

#include "determinism/tables/MotionTable.h"
#include "engine/base/Result.h"

#include <string_view>

namespace TableFile {

inline constexpr int32_t CacheMagic = 0x31435444; // "DTC1"
inline constexpr int32_t CacheFormat = 3;         // part of every key as well: a new one leaves the old files behind
inline constexpr int32_t MostIntervals = 1048576;
inline constexpr int32_t MostBones = 64;

/// The key names what the table's values depend on.
std::string CacheEncode(std::string_view key, const MotionTable& table);
/// Fills a table made for the clip that is expected. False for bytes that hold another one; a failure when they are
/// damaged. Neither takes more memory than the expected table needs.
Result<bool> CacheDecode(std::string_view bytes, std::string_view key, MotionTable& expected);

}
