// Hashes of bytes. They are returned as raw bytes; Encoding::ToHex writes them out.
#pragma once

#include "engine/base/Result.h"

#include <cstdint>
#include <string>
#include <string_view>

namespace Digest {

std::string Md5(std::string_view bytes);
std::string Sha1(std::string_view bytes);
std::string Sha256(std::string_view bytes);
/// Returns the hash of a file of any length.
Result<std::string> Sha256OfFile(const std::string& path);
// At rest: a service whose requests are signed with SHA-1
std::string HmacSha1(std::string_view bytes, std::string_view key);
std::string HmacSha256(std::string_view bytes, std::string_view key);
/// Returns the hash of a password. It takes many milliseconds, so that nobody who has got the hash can guess the
/// password.
std::string OfPassword(std::string_view password, std::string_view salt);
uint32_t Crc32(std::string_view bytes);

}
