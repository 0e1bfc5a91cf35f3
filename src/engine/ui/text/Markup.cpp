/*
 * Reads text with marks in square brackets and splits it into characters, a table of distinct
 * styles and a list of link addresses. ReadMark alone decides what counts as a mark; parsing,
 * stripping and stepping through a text all use it, so they agree on which brackets are plain
 * text. Parse feeds marks and characters to a Reader, which keeps the current style and looks up
 * its index only when a character needs it. Positions and lengths are in bytes.
 */
#include "engine/ui/text/Markup.h"

#include "engine/data/Utf8.h"

#include <algorithm>
#include <optional>
#include <utility>

namespace {

struct Mark
{
    enum class Kind
    {
        Color,
        EndColor,
        Bold,
        Italic,
        Underline,
        Strike,
        Link,
        EndLink,
        Bracket // "[[", which stands for one bracket
    };
    Kind kind = Kind::Bracket;
    bool isOn = true;
    size_t length = 0;
    Color color;
    // A view into the text that is read, valid only as long as that text; Reader copies it into
    // the links.
    std::string_view address;
};

/// The mark in brackets at the start of the text; absent if it isn't one, so that it shows as plain text.
std::optional<Mark> ReadMark(std::string_view text)
{
    using Kind = Mark::Kind;
    if (text.size() < 2 || text[0] != '[') return std::nullopt;
    if (text[1] == '[') return Mark{Kind::Bracket, true, 2, {}, {}};
    size_t end = text.find(']');
    if (end == std::string_view::npos) return std::nullopt;
    std::string_view inside = text.substr(1, end - 1);
    auto mark = [&](Kind kind, bool isOn = true) { return Mark{kind, isOn, end + 1, {}, {}}; };

    if (inside == "-") return mark(Kind::EndColor);
    if (inside == "/url") return mark(Kind::EndLink);
    if (inside.starts_with("url=")) {
        Mark link = mark(Kind::Link);
        link.address = inside.substr(4);
        return link;
    }
    bool isOn = !inside.starts_with('/');
    std::string_view name = isOn ? inside : inside.substr(1);
    // A single letter is never tried as a colour, so "[x]" stays plain text.
    if (name.size() == 1) {
        switch (name[0]) {
        case 'b':
            return mark(Kind::Bold, isOn);
        case 'i':
            return mark(Kind::Italic, isOn);
        case 'u':
            return mark(Kind::Underline, isOn);
        case 's':
            return mark(Kind::Strike, isOn);
        default:
            return std::nullopt;
        }
    }
    std::optional<Color> color = Color::Parse(inside);
    if (!color) return std::nullopt;
    Mark colored = mark(Kind::Color);
    colored.color = *color;
    return colored;
}

class Reader
{
public:
    explicit Reader(StyledText& into) : m_into(into)
    {
        into.characters.clear();
        into.styleOf.clear();
        // The plain style comes first, so that index 0, where m_index starts, fits text before the
        // first mark.
        into.styles.assign(1, TextStyle());
        into.links.clear();
    }

    void Apply(const Mark& mark)
    {
        switch (mark.kind) {
        case Mark::Kind::Bracket:
            Add(U'[');
            return;
        case Mark::Kind::Color:
            // The whole style is saved, but EndColor takes back only its colour, so bold set in
            // between stays on.
            m_colors.push_back(m_style);
            m_style.color = mark.color;
            m_style.hasColor = true;
            break;
        case Mark::Kind::EndColor:
            if (m_colors.empty()) return;
            // Restoring the colour along with the flag lets the style equal the earlier one, so
            // that UseStyle can find it again.
            m_style.color = m_colors.back().color;
            m_style.hasColor = m_colors.back().hasColor;
            m_colors.pop_back();
            break;
        case Mark::Kind::Bold:
            m_style.isBold = mark.isOn;
            break;
        case Mark::Kind::Italic:
            m_style.isItalic = mark.isOn;
            break;
        case Mark::Kind::Underline:
            m_style.isUnderlined = mark.isOn;
            break;
        case Mark::Kind::Strike:
            m_style.isStruck = mark.isOn;
            break;
        case Mark::Kind::Link:
            m_style.link = static_cast<int>(m_into.links.size());
            m_into.links.emplace_back(mark.address);
            break;
        case Mark::Kind::EndLink:
            m_style.link = -1;
            break;
        }
        m_isNew = true;
    }

    void Add(char32_t character)
    {
        // Waiting for a character keeps marks with nothing between them, as in "[b][i]", from
        // adding styles that no character uses.
        if (std::exchange(m_isNew, false)) UseStyle();
        m_into.characters.push_back(character);
        m_into.styleOf.push_back(m_index);
    }

private:
    void UseStyle()
    {
        auto& styles = m_into.styles;
        auto found = std::find(styles.begin(), styles.end(), m_style);
        // Appending at the end keeps the indexes already in styleOf valid. Once the table holds
        // 65535 styles, new ones are dropped and the characters keep the previous index.
        if (found == styles.end() && styles.size() < UINT16_MAX) found = styles.insert(found, m_style);
        if (found != styles.end()) m_index = static_cast<uint16_t>(found - styles.begin());
    }

    StyledText& m_into;
    TextStyle m_style;
    std::vector<TextStyle> m_colors; // for each colour that isn't closed yet, the style before it
    uint16_t m_index = 0;
    bool m_isNew = false;
};

}

void Markup::Parse(std::string_view text, bool usesMarkup, StyledText& into)
{
    // This clears `into` at once, so `text` must not point into its links.
    Reader reader(into);
    while (!text.empty()) {
        std::optional<Mark> mark = usesMarkup ? ReadMark(text) : std::nullopt;
        if (mark) {
            reader.Apply(*mark);
            text.remove_prefix(mark->length);
            continue;
        }
        const char32_t character = Utf8::TakeCharacter(text).value_or(Utf8::replacement);
        // Dropping carriage returns makes "\r\n" count as one line break.
        if (character != U'\r') reader.Add(character);
    }
}

std::string Markup::Strip(std::string_view text)
{
    std::string plain;
    while (!text.empty()) {
        std::optional<Mark> mark = ReadMark(text);
        // A doubled bracket adds one "[". Copying single bytes is enough, since no byte of a
        // longer UTF-8 character equals "[".
        if (!mark || mark->kind == Mark::Kind::Bracket) plain += text[0];
        text.remove_prefix(mark ? mark->length : 1);
    }
    return plain;
}

std::string Markup::Escape(std::string_view plain)
{
    std::string escaped;
    for (char character : plain) escaped.append(character == '[' ? 2 : 1, character);
    return escaped;
}

size_t Markup::SkipMarks(std::string_view text, size_t at)
{
    at = std::min(at, text.size());
    while (std::optional<Mark> mark = ReadMark(text.substr(at))) {
        if (mark->kind == Mark::Kind::Bracket) break;
        at += mark->length;
    }
    return at;
}

size_t Markup::NextCharacter(std::string_view text, size_t at)
{
    // For "[b]a[/b]c" and position 0, this gives 3, the letter ends at 4, and the result is 8, in
    // front of "c".
    at = SkipMarks(text, at);
    std::string_view rest = text.substr(at);
    if (rest.empty()) return at;
    if (rest.starts_with("[["))
        rest.remove_prefix(2);
    else
        Utf8::TakeCharacter(rest);
    return SkipMarks(text, text.size() - rest.size());
}
