// Texts: formats from data, numbers to and from text, splitting, joining and UTF-8. The results don't depend on the
// machine's language, and nothing throws.
#pragma once

#include "engine/base/Enum.h"
#include "engine/data/DateTime.h"

#include <array>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace Text {

/// A value that a format may show. Enumerations show their names.
class Argument
{
public:
    template <class T>
        requires std::is_integral_v<T>
    Argument(T value)
        : m_kind(std::is_signed_v<T> ? Kind::Signed : Kind::Unsigned), m_whole(static_cast<int64_t>(value))
    {}
    template <class E>
        requires std::is_enum_v<E>
    Argument(E value) : Argument(EnumText(value))
    {}
    Argument(bool value) : m_kind(Kind::Truth), m_whole(value) {}
    Argument(float value) : m_kind(Kind::Single), m_real(value) {}
    Argument(double value) : m_kind(Kind::Double), m_real(value) {}
    Argument(const char* value) : Argument(std::string_view(value ? value : "")) {}
    Argument(std::string_view value);
    Argument(const std::string& value) : Argument(std::string_view(value)) {}
    Argument(const DateTime& value) : m_kind(Kind::Moment), m_moment(value) {}
    Argument(TimeSpan value) : m_kind(Kind::Span), m_span(value) {}

    /// Returns the value's text. `format` is what a placeholder has behind its colon: "D2", "0.#", "n0", "yyyy-MM-dd".
    std::string Show(std::string_view format) const;

private:
    enum class Kind : uint8_t
    {
        Truth,
        Signed,
        Unsigned,
        Single,
        Double,
        Text,
        Moment,
        Span
    };
    // m_kind says which of these members holds the value. A std::variant would take less memory, but make half of the
    // program slower to compile.
    Kind m_kind;
    int64_t m_whole = 0;
    double m_real = 0.0;
    std::string m_text;
    DateTime m_moment;
    TimeSpan m_span;
};

/// Fills all placeholders. Absent when one of them has no argument, or when a brace stands on its own.
std::optional<std::string> FormatAll(std::string_view format, std::span<const Argument> arguments);
/// Fills a format. Placeholders are {0}, {1:D2}, {2,-8}, {3,6:F1}; a double brace stands for a single one. Placeholders
/// that can't be filled stay in the text.
std::string FormatWhatFits(std::string_view format, std::span<const Argument> arguments);

template <class... Args> std::string Format(std::string_view format, const Args&... args)
{
    const std::array<Argument, sizeof...(Args)> arguments{Argument(args)...};
    return FormatWhatFits(format, arguments);
}

/// The shortest text that reads back to exactly this value.
std::string Exact(float value);
std::string Exact(double value);

/// Reads a number. It must be the whole text, but white space around it and a leading plus are allowed. "inf" and "nan"
/// aren't numbers.
std::optional<int> ToInt(std::string_view text);
std::optional<int64_t> ToInt64(std::string_view text);
std::optional<float> ToFloat(std::string_view text);
std::optional<double> ToDouble(std::string_view text);
/// Reads "true" or "false", in upper or lower case.
std::optional<bool> ToBool(std::string_view text);

/// Splits a text at each separator. Empty parts are kept: "a,,b" has three parts, "" has one.
std::vector<std::string> Split(std::string_view text, std::string_view separator);
std::vector<std::string> SplitWithoutEmpty(std::string_view text, std::string_view separator);
/// Splits at line feeds, with or without a carriage return before them. An empty last line is left out.
std::vector<std::string> Lines(std::string_view text);
std::string Join(std::span<const std::string> parts, std::string_view separator);

/// Removes white space at both ends.
std::string Trim(std::string_view text);
std::string Replace(std::string_view text, std::string_view what, std::string_view with);
bool Contains(std::string_view text, std::string_view what);
bool EqualsIgnoringCase(std::string_view a, std::string_view b); // ignores the case of the letters a to z only
std::string ToUpper(std::string_view text);                      // works for every alphabet
std::string ToLower(std::string_view text);

/// Splits UTF-8 text into characters. Broken bytes become the replacement character.
std::u32string ToCharacters(std::string_view text);
std::string FromCharacters(std::u32string_view characters);
/// Converts UTF-8 to UTF-16, in which characters beyond the first 65,536 take two units.
std::u16string ToUtf16(std::string_view text);
bool IsLetterOrDigit(char32_t character); // works for every alphabet
size_t Length(std::string_view text);
std::string Substring(std::string_view text, size_t start, size_t length = std::string_view::npos);
bool IsValidUtf8(std::string_view text);
/// The text of a file, without its byte-order mark, which tells the encoding.
std::string FromFile(std::string_view bytes);

}
