/*
 * Fills formats with arguments, reads numbers, and cuts, joins and recodes UTF-8 text. Both format
 * functions run Fill, which parses each placeholder with ReadPlaceholder, lets the argument show
 * itself and pads the result. Numbers take their look from a style that each thread holds for
 * itself and that NumberText::Fill swaps for the length of one call. Functions that count or
 * change characters walk the text with Utf8::TakeCharacter, which takes one character off the
 * front of the view and returns nothing for bad bytes. Their loops rely on it to move forward even
 * then.
 */
#include "engine/data/Text.h"

#include "engine/data/NumberText.h"
#include "engine/data/Utf8.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstdint>
#include <cstring>
#include <locale.h>
#include <utility>
#include <wctype.h>

namespace {

constexpr size_t widestAlignment = 1000;

/// A placeholder in a format: {index,alignment:format}.
struct Placeholder
{
    size_t index = 0;
    int alignment = 0; // smallest width; if it is negative, the text stands at the left
    std::string_view format;
};

std::optional<Placeholder> ReadPlaceholder(std::string_view inside)
{
    Placeholder placeholder;
    // The colon is looked for first, since the part behind it may have commas: "0:#,##0" gives
    // index 0 and the format "#,##0"; "1,-8:F2" gives index 1, alignment -8 and "F2".
    if (size_t colon = inside.find(':'); colon != std::string_view::npos) {
        placeholder.format = inside.substr(colon + 1);
        inside = inside.substr(0, colon);
    }
    if (size_t comma = inside.find(','); comma != std::string_view::npos) {
        std::optional<int> alignment = Text::ToInt(inside.substr(comma + 1));
        // Widened first, because the lowest int has no positive counterpart.
        if (!alignment || static_cast<size_t>(std::abs(int64_t{*alignment})) > widestAlignment) return std::nullopt;
        placeholder.alignment = *alignment;
        inside = inside.substr(0, comma);
    }
    std::optional<int> index = Text::ToInt(inside);
    if (!index || *index < 0) return std::nullopt;
    placeholder.index = static_cast<size_t>(*index);
    return placeholder;
}

// Counts characters, not bytes, and never shortens: "ab" gets three spaces in front for 5 and
// three behind for -5.
std::string Aligned(std::string text, int alignment)
{
    size_t width = static_cast<size_t>(std::abs(alignment)), length = Text::Length(text);
    if (length < width) text.insert(alignment < 0 ? text.size() : 0, width - length, ' ');
    return text;
}

/// The style of numbers in the text that this thread is filling.
thread_local const NumberStyle* style = &NumberStyle::Invariant();

/// Returns whether every placeholder could be filled; the others stay in the text.
bool Fill(std::string& text, std::string_view format, std::span<const Text::Argument> arguments)
{
    bool isComplete = true;
    while (!format.empty()) {
        size_t brace = std::min(format.find_first_of("{}"), format.size());
        text += format.substr(0, brace);
        format.remove_prefix(brace);
        if (format.empty()) break;
        if (format.size() > 1 && format[1] == format[0]) {
            text += format[0];
            format.remove_prefix(2);
            continue;
        }
        // Only an opening brace can begin a placeholder; a single closing one is copied below and
        // makes the text incomplete.
        size_t end = format[0] == '{' ? format.find('}') : std::string_view::npos;
        std::optional<Placeholder> placeholder;
        if (end != std::string_view::npos) placeholder = ReadPlaceholder(format.substr(1, end - 1));
        if (placeholder && placeholder->index < arguments.size()) {
            text += Aligned(arguments[placeholder->index].Show(placeholder->format), placeholder->alignment);
            format.remove_prefix(end + 1);
            // Only a percent sign directly behind a filled placeholder takes the style's form;
            // others are copied as they are.
            if (format.starts_with('%')) {
                text += style->percent;
                format.remove_prefix(1);
            }
        } else {
            // Copies just the brace and goes on behind it. With two arguments, "{5}" thus passes
            // through piece by piece and stays whole.
            text += format[0];
            format.remove_prefix(1);
            isComplete = false;
        }
    }
    return isComplete;
}

template <class T> std::optional<T> ToNumber(std::string_view given)
{
    std::string trimmed = Text::Trim(given);
    std::string_view text = trimmed;
    // std::from_chars accepts no plus sign. "+-5" keeps its plus, so that it fails instead of
    // becoming -5.
    if (text.starts_with('+') && !text.starts_with("+-")) text.remove_prefix(1);
    T number{};
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    // The number must fit the type and use up the text: for an int, "12a" and "3000000000" both
    // give nothing.
    if (error != std::errc() || end != text.data() + text.size()) return std::nullopt;
    if constexpr (std::is_floating_point_v<T>)
        if (!std::isfinite(number)) return std::nullopt;
    return number;
}

// Without a precision, std::to_chars writes the shortest text that reads back as the same value.
// The type matters: 0.1f gives "0.1", but widened to double it would give "0.10000000149011612".
template <class T> std::string ExactText(T value)
{
    char text[64];
    return {text, std::to_chars(text, std::end(text), value).ptr};
}

bool IsSpace(char c) { return c == ' ' || (c >= '\t' && c <= '\r'); }
char LowerLetter(char c) { return c >= 'A' && c <= 'Z' ? static_cast<char>(c + 32) : c; }

/// The system's rules for the letters of every alphabet. Small containers may lack them; there, only English letters
/// change their case.
locale_t EveryAlphabet()
{
    static const locale_t alphabet = newlocale(LC_CTYPE_MASK, "C.UTF-8", nullptr),
                          known = alphabet ? alphabet : newlocale(LC_CTYPE_MASK, "C", nullptr);
    return known;
}

// Each character becomes exactly one, so "ß" can't grow into "SS". Bad bytes come out as the
// replacement character.
template <class Change> std::string ChangeCharacters(std::string_view text, Change change)
{
    std::u32string characters = Text::ToCharacters(text);
    for (char32_t& c : characters) c = static_cast<char32_t>(change(static_cast<wint_t>(c), EveryAlphabet()));
    return Text::FromCharacters(characters);
}

}

Text::Argument::Argument(std::string_view value) : m_kind(Kind::Text), m_text(value) {}

std::string Text::Argument::Show(std::string_view format) const
{
    switch (m_kind) {
    case Kind::Truth:
        return m_whole ? "True" : "False";
    case Kind::Signed:
        return NumberText::Show(m_whole, format, *style);
    case Kind::Unsigned:
        return NumberText::Show(static_cast<uint64_t>(m_whole), format, *style);
    case Kind::Single:
        // Back to float, so that the digits are those of the narrow value, not of its wider form.
        return NumberText::Show(static_cast<float>(m_real), format, *style);
    case Kind::Double:
        return NumberText::Show(m_real, format, *style);
    case Kind::Moment:
        return format.empty() ? m_moment.ToText() : m_moment.ToText(format);
    case Kind::Span:
        return m_span.ToText();
    case Kind::Text:
        break;
    }
    return m_text;
}

std::optional<std::string> Text::FormatAll(std::string_view format, std::span<const Argument> arguments)
{
    std::string text;
    return Fill(text, format, arguments) ? std::optional(std::move(text)) : std::nullopt;
}

std::string Text::FormatWhatFits(std::string_view format, std::span<const Argument> arguments)
{
    std::string text;
    Fill(text, format, arguments);
    return text;
}

std::string NumberText::Fill(std::string_view format, std::span<const Text::Argument> arguments,
                             const NumberStyle& given)
{
    // The style must be put back afterwards, since this thread may be in the middle of an outer
    // call with another style.
    const NumberStyle* before = std::exchange(style, &given);
    std::string text = Text::FormatWhatFits(format, arguments);
    style = before;
    return text;
}

std::string Text::Exact(float value) { return ExactText(value); }
std::string Text::Exact(double value) { return ExactText(value); }

std::optional<int> Text::ToInt(std::string_view text) { return ToNumber<int>(text); }
std::optional<int64_t> Text::ToInt64(std::string_view text) { return ToNumber<int64_t>(text); }
std::optional<float> Text::ToFloat(std::string_view text) { return ToNumber<float>(text); }
std::optional<double> Text::ToDouble(std::string_view text) { return ToNumber<double>(text); }

std::optional<bool> Text::ToBool(std::string_view given)
{
    std::string text = Trim(given);
    if (EqualsIgnoringCase(text, "true")) return true;
    if (EqualsIgnoringCase(text, "false")) return false;
    return std::nullopt;
}

// Gives one part more than there are separators, so never an empty list: "a,,b" gives "a", "" and
// "b", and an empty text gives one empty part. An empty separator leaves the text whole.
std::vector<std::string> Text::Split(std::string_view text, std::string_view separator)
{
    std::vector<std::string> parts;
    while (true) {
        size_t end = separator.empty() ? std::string_view::npos : text.find(separator);
        parts.emplace_back(text.substr(0, end));
        if (end == std::string_view::npos) return parts;
        text.remove_prefix(end + separator.size());
    }
}

std::vector<std::string> Text::SplitWithoutEmpty(std::string_view text, std::string_view separator)
{
    std::vector<std::string> parts = Split(text, separator);
    std::erase(parts, "");
    return parts;
}

std::vector<std::string> Text::Lines(std::string_view text)
{
    std::vector<std::string> lines = Split(text, "\n");
    // Drops only the empty part behind a final line break: "a\n\n" still gives "a" and an empty
    // line. Split always returns a part, so back() exists.
    if (lines.back().empty()) lines.pop_back();
    for (std::string& line : lines)
        if (line.ends_with('\r')) line.pop_back();
    return lines;
}

std::string Text::Join(std::span<const std::string> parts, std::string_view separator)
{
    std::string text;
    for (const std::string& part : parts) {
        // Compares addresses, so that a later part with the same text as the first still gets its
        // separator.
        if (&part != &parts.front()) text += separator;
        text += part;
    }
    return text;
}

std::string Text::Trim(std::string_view text)
{
    while (!text.empty() && IsSpace(text.front())) text.remove_prefix(1);
    while (!text.empty() && IsSpace(text.back())) text.remove_suffix(1);
    return std::string(text);
}

// Matches don't overlap and the inserted text isn't searched again: in "aaa", replacing "aa" with
// "b" gives "ba". An empty search text changes nothing.
std::string Text::Replace(std::string_view text, std::string_view what, std::string_view with)
{
    return Join(Split(text, what), with);
}

bool Text::Contains(std::string_view text, std::string_view what) { return text.find(what) != std::string_view::npos; }

bool Text::EqualsIgnoringCase(std::string_view a, std::string_view b)
{
    return std::equal(a.begin(), a.end(), b.begin(), b.end(),
                      [](char x, char y) { return LowerLetter(x) == LowerLetter(y); });
}

std::string Text::ToUpper(std::string_view text) { return ChangeCharacters(text, towupper_l); }
std::string Text::ToLower(std::string_view text) { return ChangeCharacters(text, towlower_l); }

std::u32string Text::ToCharacters(std::string_view text)
{
    std::u32string characters;
    characters.reserve(text.size());
    while (!text.empty()) characters += Utf8::TakeCharacter(text).value_or(Utf8::replacement);
    return characters;
}

std::string Text::FromCharacters(std::u32string_view characters)
{
    std::string text;
    text.reserve(characters.size());
    for (char32_t c : characters) {
        // Halves of UTF-16 pairs and values above the Unicode range have no UTF-8 form.
        if (c > 0x10FFFF || (c >= 0xD800 && c < 0xE000)) c = Utf8::replacement;
        int more = c < 0x80 ? 0 : c < 0x800 ? 1 : c < 0x10000 ? 2 : 3;
        constexpr unsigned marks[] = {0, 0xC0, 0xE0, 0xF0};
        // The first byte carries the length mark and the highest bits, the others six bits each:
        // U+20AC has more = 2 and becomes E2 82 AC.
        text += static_cast<char>(marks[more] | c >> 6 * more);
        while (more-- > 0) text += static_cast<char>(0x80 | (c >> 6 * more & 0x3F));
    }
    return text;
}

std::u16string Text::ToUtf16(std::string_view text)
{
    std::u16string units;
    units.reserve(text.size());
    for (char32_t c : ToCharacters(text)) {
        // 0xD7C0 is 0xD800 less the 0x40 that 0x10000 leaves after the shift. U+1F600 becomes D83D
        // DE00.
        if (c >= 0x10000) units += static_cast<char16_t>(0xD7C0 + (c >> 10));
        units += static_cast<char16_t>(c >= 0x10000 ? 0xDC00 | (c & 0x3FF) : c);
    }
    return units;
}

bool Text::IsLetterOrDigit(char32_t character)
{
    return iswalnum_l(static_cast<wint_t>(character), EveryAlphabet()) != 0;
}

size_t Text::Length(std::string_view text)
{
    size_t length = 0;
    for (; !text.empty(); ++length) Utf8::TakeCharacter(text);
    return length;
}

std::string Text::Substring(std::string_view text, size_t start, size_t length)
{
    for (; start > 0 && !text.empty(); --start) Utf8::TakeCharacter(text);
    // This second view runs ahead to the end of the part; the difference in size is what to keep,
    // in bytes. For "añb" from 1 with length 1, 3 - 1 = 2 bytes remain. Beyond the end, the result
    // is just shorter or empty.
    std::string_view rest = text;
    for (; length > 0 && !rest.empty(); --length) Utf8::TakeCharacter(rest);
    return std::string(text.substr(0, text.size() - rest.size()));
}

/// Returns how many bytes at the text's beginning are ASCII characters, rounded down to a multiple of eight, since
/// eight bytes are tested at once.
static size_t AsciiLength(std::string_view text)
{
    size_t length = 0;
    for (uint64_t bytes = 0; length + sizeof bytes <= text.size(); length += sizeof bytes) {
        std::memcpy(&bytes, text.data() + length, sizeof bytes);
        if ((bytes & 0x8080'8080'8080'8080) != 0) break;
    }
    return length;
}

bool Text::IsValidUtf8(std::string_view text)
{
    while (true) {
        text.remove_prefix(AsciiLength(text)); // skips plain letters quickly, since saves have megabytes of them
        if (text.empty()) return true;
        // Takes what the test of whole blocks leaves over: a character outside ASCII, or plain
        // ones that share a block with one or are fewer than eight.
        if (!Utf8::TakeCharacter(text)) return false;
    }
}

std::string Text::FromFile(std::string_view bytes)
{
    if (bytes.starts_with("\xEF\xBB\xBF")) return std::string(bytes.substr(3));
    bool isLittle = bytes.starts_with("\xFF\xFE");
    // Without a mark at the beginning, the bytes are returned unchanged and unchecked.
    if (!isLittle && !bytes.starts_with("\xFE\xFF")) return std::string(bytes);

    std::u32string characters;
    for (size_t i = 2; i + 1 < bytes.size(); i += 2) {
        auto low = static_cast<unsigned char>(bytes[isLittle ? i : i + 1]);
        auto high = static_cast<unsigned char>(bytes[isLittle ? i + 1 : i]);
        char32_t unit = static_cast<char32_t>(high << 8 | low);
        bool isSecondHalf = unit >= 0xDC00 && unit < 0xE000;
        // Joins a pair: D83D and DE00 become 1F600. Halves that find no partner are kept here and
        // replaced in FromCharacters.
        if (isSecondHalf && !characters.empty() && characters.back() >= 0xD800 && characters.back() < 0xDC00)
            characters.back() = 0x10000 + ((characters.back() & 0x3FF) << 10 | (unit & 0x3FF));
        else
            characters += unit;
    }
    return FromCharacters(characters);
}
