/*
 * Packs numbers into seven-bit groups, so that small ones take few bytes.
 */
#include "engine/data/bytes/ByteWriter.h"

void ByteWriter::WritePacked(uint64_t number)
{
    for (; number > 0x7F; number >>= 7) m_bytes += static_cast<char>((number & 0x7F) | 0x80);
    m_bytes += static_cast<char>(number);
}

void ByteWriter::WritePackedSigned(int64_t number)
{
    // The shifted sign is 0 or all ones: -2 becomes 3, and 2 becomes 4.
    WritePacked((static_cast<uint64_t>(number) << 1) ^ static_cast<uint64_t>(number >> 63));
}

void ByteWriter::WriteText(std::string_view text)
{
    WritePacked(text.size());
    WriteBytes(text);
}
