// Takes numbers and texts out of bytes, the lowest byte of a number first. What lies behind the end reads as zero, and
// IsWhole tells afterwards.
#pragma once

#include <bit>
#include <cstdint>
#include <cstring>
#include <string>
#include <string_view>
#include <type_traits>

static_assert(std::endian::native == std::endian::little, "numbers are copied as they lie in memory");

class ByteReader
{
public:
    explicit ByteReader(std::string_view bytes) : m_rest(bytes) {}

    template <class Number>
        requires std::is_arithmetic_v<Number>
    Number Read()
    {
        Number number{};
        std::string_view bytes = Take(sizeof(Number));
        if (!bytes.empty()) std::memcpy(&number, bytes.data(), sizeof(Number));
        return number;
    }
    /// Seven bits per byte, the lowest first; a set top bit means that more follow.
    uint64_t ReadPacked();
    /// Packed so that numbers near zero are short, whether positive or negative.
    int64_t ReadPackedSigned();
    /// A packed length in bytes, followed by the text.
    std::string ReadText() { return std::string(Take(ReadPacked())); }
    /// The next `count` bytes; none if there are fewer.
    std::string_view Take(size_t count);

    std::string_view Rest() const { return m_rest; }
    bool IsWhole() const { return m_isWhole; }

private:
    std::string_view m_rest;
    bool m_isWhole = true;
};
