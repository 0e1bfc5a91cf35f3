// A fight's state at the end of a step, as named values: their hash shows whether two runs differ, their list shows
// where. One writer is reused for every step.
#pragma once

#include "engine/base/Fnv1a.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

class FightStateWriter
{
public:
    static constexpr int SchemaVersion = 1;

    struct Field
    {
        enum class Kind : uint8_t
        {
            Int32,
            Int64,
            Bool,
            Float,
            Text
        };
        std::string Name;
        uint64_t Bits = 0; // the value as a number, from which the hash is made
        Kind kind = Kind::Int32;
        std::string text;

        std::string Display() const;
    };

    void Reset();
    void Add(std::string_view name, int32_t value);
    void Add(std::string_view name, int64_t value);
    void Add(std::string_view name, bool value);
    void Add(std::string_view name, float value);
    void Add(std::string_view name, std::string_view value);
    void Add(std::string_view name, const char* value); // `value` may be null

    const std::vector<Field>& Fields() const { return m_fields; }
    uint64_t Hash() const { return m_hash; }
    size_t Count() const { return m_fields.size(); }
    /// Appends a line "name=value" for each value.
    void WriteDump(std::string& text) const;

private:
    Field& Append(std::string_view name, Field::Kind kind, uint64_t bits);

    std::vector<Field> m_fields;
    uint64_t m_hash = Fnv1a::Offset64;
};
