/*
 * Decodes packed numbers and cuts pieces off the front of the remaining bytes; a failure clears
 * m_isWhole for good.
 */
#include "engine/data/bytes/ByteReader.h"

uint64_t ByteReader::ReadPacked()
{
    uint64_t number = 0;
    for (int shift = 0; shift < 64; shift += 7) {
        uint8_t next = Read<uint8_t>();
        // AC 02 gives 0x2C + (2 << 7) = 300.
        number |= uint64_t{next & 0x7Fu} << shift;
        if (next < 0x80) return number;
    }
    // The tenth byte still announced another.
    m_isWhole = false;
    return 0;
}

int64_t ByteReader::ReadPackedSigned()
{
    uint64_t number = ReadPacked();
    // Undoes the zigzag: 3 becomes 1 ^ -1 = -2.
    return static_cast<int64_t>((number >> 1) ^ (0 - (number & 1)));
}

std::string_view ByteReader::Take(size_t count)
{
    if (count > m_rest.size()) {
        m_isWhole = false;
        m_rest = {};
        return {};
    }
    std::string_view taken = m_rest.substr(0, count);
    m_rest.remove_prefix(count);
    return taken;
}
