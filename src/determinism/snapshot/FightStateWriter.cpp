/*
 * Collects a step's values as named fields and folds each value's bits into one running hash.
 * Every Add turns its value into 64 bits and passes through Append, so the hash depends on the
 * order of the calls, but not on the names or kinds. Reset must come before each new step.
 */
#include "determinism/snapshot/FightStateWriter.h"

#include "engine/data/Text.h"

#include <bit>

std::string FightStateWriter::Field::Display() const
{
    switch (kind) {
    case Kind::Int32:
        return std::to_string(static_cast<int32_t>(Bits));
    case Kind::Int64:
        return std::to_string(static_cast<int64_t>(Bits));
    case Kind::Bool:
        return Bits ? "1" : "0";
    case Kind::Float:
        // The bits follow the number, so that floats that look alike can be told apart: 1.0 is
        // shown as 1/3f800000.
        return Text::Format("{0:R}/{1:x8}", std::bit_cast<float>(static_cast<uint32_t>(Bits)), Bits);
    case Kind::Text:
        return text;
    }
    return {};
}

void FightStateWriter::Reset()
{
    m_fields.clear();
    m_hash = Fnv1a::Offset64;
}

FightStateWriter::Field& FightStateWriter::Append(std::string_view name, Field::Kind kind, uint64_t bits)
{
    m_hash = Fnv1a::Step64(m_hash, bits);
    return m_fields.emplace_back(std::string(name), bits, kind);
}

void FightStateWriter::Add(std::string_view name, int32_t value)
{
    // Going through uint32_t avoids sign extension: -1 becomes 4294967295, and Display casts it
    // back to -1.
    Append(name, Field::Kind::Int32, static_cast<uint32_t>(value));
}
void FightStateWriter::Add(std::string_view name, int64_t value)
{
    Append(name, Field::Kind::Int64, static_cast<uint64_t>(value));
}
void FightStateWriter::Add(std::string_view name, bool value) { Append(name, Field::Kind::Bool, value); }
void FightStateWriter::Add(std::string_view name, float value)
{
    Append(name, Field::Kind::Float, std::bit_cast<uint32_t>(value));
}
void FightStateWriter::Add(std::string_view name, std::string_view value)
{
    Append(name, Field::Kind::Text, Fnv1a::Hash32(value)).text = value;
}
// Without this overload, a `const char*` would convert to bool and not to a string_view.
void FightStateWriter::Add(std::string_view name, const char* value)
{
    if (value)
        Add(name, std::string_view(value));
    else
        Append(name, Field::Kind::Text, Fnv1a::Offset32).text = "<null>";
}

void FightStateWriter::WriteDump(std::string& text) const
{
    for (const Field& field : m_fields) text += field.Name + '=' + field.Display() + '\n';
}
