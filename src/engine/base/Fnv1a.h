// FNV-1a, in 64 and in 32 bits: for hashes that must be the same on every device and in every run.
#pragma once

#include <cstddef>
#include <cstdint>
#include <span>
#include <string_view>

namespace Fnv1a {

constexpr uint64_t Offset64 = 0xCBF29CE484222325;
constexpr uint64_t Prime64 = 0x100000001B3;
constexpr uint32_t Offset32 = 0x811C9DC5;
constexpr uint32_t Prime32 = 0x01000193;

constexpr uint64_t Step64(uint64_t hash, std::byte next) { return (hash ^ static_cast<uint64_t>(next)) * Prime64; }
/// Adds the value's eight bytes, the lowest first.
constexpr uint64_t Step64(uint64_t hash, uint64_t value)
{
    for (int shift = 0; shift < 64; shift += 8) hash = Step64(hash, static_cast<std::byte>(value >> shift));
    return hash;
}

constexpr uint64_t Hash64(std::span<const std::byte> bytes)
{
    uint64_t hash = Offset64;
    for (std::byte next : bytes) hash = Step64(hash, next);
    return hash;
}
inline uint64_t Hash64(std::string_view text) { return Hash64(std::as_bytes(std::span(text))); }

constexpr uint32_t Hash32(std::string_view text)
{
    uint32_t hash = Offset32;
    for (char next : text) hash = (hash ^ static_cast<uint8_t>(next)) * Prime32;
    return hash;
}

}
