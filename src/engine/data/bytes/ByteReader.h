// Takes numbers and texts out of bytes, the lowest byte of a number first. Reading beyond the end gives zeros; IsWhole
// tells afterwards whether this has happened.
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
    /// Reads a number that takes seven bits of each byte, the lowest first. A set top bit means that another byte
    /// follows.
    uint64_t ReadPacked();
    /// Reads a number with a sign, which is packed so that numbers near zero are short.
    int64_t ReadPackedSigned();
    /// Reads a text, before which stands its packed length in bytes.
    std::string ReadText() { return std::string(Take(ReadPacked())); }
    /// The next `count` bytes; none if there are fewer.
    std::string_view Take(size_t count);

    std::string_view Rest() const { return m_rest; }
    bool IsWhole() const { return m_isWhole; }

private:
    std::string_view m_rest;
    bool m_isWhole = true;
};
