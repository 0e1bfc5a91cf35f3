// Records packed into one text, for saves and servers: fields joined by a separator. A record lists its fields once,
// for both directions:
//
//     void SyncInfo::Pack(PackedText& f)
//     {
//         f(userName);
//         f(timeStampSec, 0.0); // 0 if it can't be read
//         f(progression);       // unchanged if it can't be read
//     }
//     std::string text = PackedText::Write("#", info);
//     bool isSound = PackedText::Read(text, "#", info);
//
// Texts from older versions are shorter; fields that they lack stay unchanged. Texts from later versions are longer;
// records that derive from PackedRecord write what they don't know again. Read returns false if a field was invalid.
#pragma once

#include "core/data/PackedRecord.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

class PackedText
{
public:
    /// Returns all parts of a text after the first `known` ones, which are those that today's tables know. Each part
    /// ends with the separator.
    static std::string Rest(std::string_view text, std::string_view separator, size_t known);

    /// For writing: begins with an empty text, to which fields are added.
    explicit PackedText(std::string_view separator) : m_separator(separator) {}
    /// For reading: begins at the text's first field.
    PackedText(std::string_view text, std::string_view separator);

    template <class Record> static std::string Write(std::string_view separator, const Record& record)
    {
        PackedText fields(separator);
        const_cast<Record&>(record).Pack(fields);
        if constexpr (std::is_base_of_v<PackedRecord, Record>)
            if (!record.m_laterFields.empty()) fields.m_parts.push_back(record.m_laterFields);
        return fields.Text();
    }
    /// Reads a record from a text. Returns false if a field was invalid; all others are read nevertheless.
    template <class Record> static bool Read(std::string_view text, std::string_view separator, Record& record)
    {
        PackedText fields(text, separator);
        record.Pack(fields);
        if constexpr (std::is_base_of_v<PackedRecord, Record>) record.m_laterFields = fields.Unread();
        return fields.IsSound();
    }

    /// Reads or writes the next field: a text, a number, an enumeration as its number, or a bool as "True" or "False".
    template <class T> void operator()(T& field)
    {
        if (!m_isReading) return Add(ToText(field));
        if (HasMore() && !FromText(Next(), field)) m_isSound = false;
    }
    template <class T> void operator()(T& field, const std::type_identity_t<T>& ifMalformed)
    {
        if (!m_isReading) return Add(ToText(field));
        if (!HasMore()) return;
        const std::string& text = Next();
        if (FromText(text, field)) return;
        field = ifMalformed;
        m_isSound &= text.empty(); // an empty field is no error, since older versions left some empty
    }
    /// Reads or writes a bool as 1 or 0.
    void Flag(bool& field)
    {
        int number = field;
        (*this)(number, 0);
        field = number == 1;
    }
    /// Writes records one after the other, each followed by `end`, which is removed from texts inside them.
    template <class Records> static std::string List(std::string_view end, Records&& records)
    {
        PackedText list(end);
        for (const auto& record : records) list.Add(record.Pack());
        list.Add({});
        return list.Text();
    }
    /// Reads or writes a field with a form of its own: `pack` returns its text, and `load` reads it; `load` may return
    /// false if the text is invalid.
    template <class Pack, class Load> void Part(const Pack& pack, const Load& load)
    {
        if (!m_isReading) return Add(pack());
        if (!HasMore()) return;
        if constexpr (std::is_void_v<decltype(load(m_parts[m_next]))>)
            load(Next());
        else
            m_isSound &= load(Next());
    }
    /// Skips a field that is no longer used, or writes this text in its place.
    void SkipField(std::string_view text = {});

    bool IsReading() const { return m_isReading; }
    bool HasMore() const { return m_next < m_parts.size(); }
    size_t Count() const { return m_parts.size(); }
    bool IsSound() const { return m_isSound; }
    std::string Text() const;

private:
    /// Adds a field to the text. Separators in it are removed, so that the text can be read again.
    void Add(std::string field);
    const std::string& Next() { return m_parts[m_next++]; }
    /// Returns the fields that weren't read, without empty ones at the end.
    std::string Unread() const;

    static std::string ToText(const std::string& value) { return value; }
    static std::string ToText(bool value) { return value ? "True" : "False"; }
    static std::string ToText(int64_t value);
    static std::string ToText(float value);
    static std::string ToText(double value);
    template <class T>
        requires std::is_integral_v<T> || std::is_enum_v<T>
    static std::string ToText(T value)
    {
        return ToText(static_cast<int64_t>(value));
    }

    static bool FromText(const std::string& text, std::string& value);
    static bool FromText(const std::string& text, bool& value);
    static bool FromText(const std::string& text, int& value);
    static bool FromText(const std::string& text, int64_t& value);
    static bool FromText(const std::string& text, float& value);
    static bool FromText(const std::string& text, double& value);
    template <class T>
        requires std::is_enum_v<T>
    static bool FromText(const std::string& text, T& value)
    {
        int number = 0;
        if (!FromText(text, number)) return false;
        value = static_cast<T>(number);
        return true;
    }

    std::string m_separator;
    std::vector<std::string> m_parts;
    size_t m_next = 0;
    bool m_isReading = false;
    bool m_isSound = true;
};
