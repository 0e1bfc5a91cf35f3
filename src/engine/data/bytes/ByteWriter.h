// Writes numbers and texts one after the other, in the form that ByteReader reads.
#pragma once

#include "engine/data/bytes/ByteReader.h"

class ByteWriter
{
public:
    template <class Number>
        requires std::is_arithmetic_v<Number>
    void Write(Number number)
    {
        m_bytes.append(reinterpret_cast<const char*>(&number), sizeof(Number));
    }
    void WritePacked(uint64_t number);
    void WritePackedSigned(int64_t number);
    void WriteText(std::string_view text);
    void WriteBytes(std::string_view bytes) { m_bytes += bytes; }

    const std::string& Bytes() const { return m_bytes; }
    std::string TakeBytes() { return std::move(m_bytes); }

private:
    std::string m_bytes;
};
