// Packs bytes and unpacks them again. Unpacking never makes more than the caller allows, whatever the data claims.
#pragma once

#include "engine/base/Result.h"

#include <cstddef>
#include <functional>
#include <string>
#include <string_view>

namespace Compression {

/// The format around the deflated data.
enum class Wrapper : int
{
    Zlib,
    Gzip,
    None
};

inline constexpr int fastest = 1, smallest = 9;
inline constexpr size_t usualLimit = size_t{32} << 20;

std::string Deflate(std::string_view bytes, Wrapper wrapper = Wrapper::Zlib, int level = smallest);
/// Unpacks data. `used` receives the length of its packed form; bytes behind it are ignored.
Result<std::string> Inflate(std::string_view packed, Wrapper wrapper = Wrapper::Zlib, size_t maxBytes = usualLimit,
                            size_t* used = nullptr);
/// Unpacks a gzipped file of any length: `take` gets one piece after the other, and may stop with a failure.
using Taker = std::function<Result<void>(std::string_view piece)>;
Result<void> InflateFile(const std::string& path, size_t maxBytes, const Taker& take);

/// Packs bytes, behind a header with five bytes of properties and eight bytes of length.
std::string PackLzma(std::string_view bytes);
Result<std::string> UnpackLzma(std::string_view packed, size_t maxBytes = usualLimit);

/// Packs bytes very fast, for data that is packed and unpacked often. There is no header, so the caller keeps the
/// length if needed.
std::string PackLzf(std::string_view bytes); // At rest: a server or a stored file that packs data in this way
Result<std::string> UnpackLzf(std::string_view packed, size_t maxBytes = usualLimit);

}
