/*
 * Breaks shaped text into lines for a given room, chooses the font size and places the glyphs.
 * Arrange leads: it picks a size, has BreakLines fill m_pieces with character ranges, drops or
 * cuts what is too much, and lets PlaceLine turn each range into glyphs. Breaking measures in ems
 * and placing in units, so a size can be tried without shaping again. Each call of BreakLines
 * overwrites m_pieces, also when Fits only tries a size, so Arrange breaks the text once more
 * after choosing.
 */
#include "engine/ui/text/TextLayout.h"

#include "engine/ui/widgets/Label.h"

#include <algorithm>
#include <cmath>

using BreakAfter = ShapedText::BreakAfter;

// a text that is too large by this many units still counts as fitting, because of rounding errors
static constexpr float tolerance = 0.01f;

// Fills a line until the next character is too wide, then goes back to the last allowed break.
// Width and spacing are in ems. Returns false if a word had to be split. With advances of 1, no
// spacing and a width of 3, "aa bb" reaches 4 at the first "b" and becomes the pieces 0 to 2 and 3
// to 5, without the space.
bool TextLayout::BreakLines(float width, float spacing)
{
    const auto& characters = m_text.Characters();
    m_pieces.clear();
    bool isWhole = true;
    size_t start = 0, breakAt = 0;
    float lineWidth = 0.0f, textWidth = 0.0f, breakWidth = 0.0f; // textWidth and breakWidth leave out spaces at the end
    auto endLine = [&](size_t end, float endWidth, size_t next) {
        m_pieces.push_back({start, end, endWidth});
        start = breakAt = next;
        lineWidth = textWidth = breakWidth = 0.0f;
    };
    // Drops the spaces at which a line is broken, but keeps those at the text's own end, which text fields need.
    auto wrap = [&](size_t at) {
        size_t end = at;
        while (end > start && characters[end - 1].breakAfter == BreakAfter::Space) --end;
        endLine(end, breakWidth, at);
    };
    for (size_t i = 0; i < characters.size();) {
        const ShapedText::Character& character = characters[i];
        if (character.breakAfter == BreakAfter::Must) {
            endLine(i, lineWidth, i + 1);
            i = start;
            continue;
        }
        if (character.advance > 0.0f) lineWidth += character.advance + spacing;
        // Spaces never make a line too long; they may stand out beyond its end.
        if (character.breakAfter != BreakAfter::Space) {
            // Requiring `i > start` leaves at least one character on a wrapped line, so the loop
            // ends even if the width is 0.
            bool isTooLong = lineWidth - spacing > width && i > start;
            if (isTooLong && (breakAt > start || character.startsGlyph)) {
                isWhole &= breakAt > start;
                breakAt > start ? wrap(breakAt) : endLine(i, textWidth, i);
                i = start;
                continue;
            }
            textWidth = lineWidth;
        }
        ++i;
        if (character.breakAfter != BreakAfter::No) {
            breakAt = i;
            breakWidth = textWidth;
        }
    }
    // A final line feed opens an empty last line: "a\n" has two.
    bool endsWithBreak = !characters.empty() && characters.back().breakAfter == BreakAfter::Must;
    if (start < characters.size() || endsWithBreak) endLine(characters.size(), lineWidth, characters.size());
    return isWhole;
}

/// Breaks the text again, for the least width at which it needs no more lines.
void TextLayout::Balance(float width, float spacing)
{
    constexpr size_t fewest = 2, most = 4;
    constexpr int tries = 6; // each halves what is left between `low` and `high`
    const size_t lines = m_pieces.size();
    if (lines < fewest || lines > most) return;
    // `high` works from the start, because Arrange calls this only after whole words fitted into
    // `width`. Six halvings leave a 64th of it between the two.
    float low = 0.0f, high = width;
    for (int i = 0; i < tries; ++i) {
        const float middle = (low + high) / 2.0f;
        const bool isWhole = BreakLines(middle, spacing);
        (isWhole && m_pieces.size() <= lines ? high : low) = middle;
    }
    // The last try may have been too narrow, so the lines are broken again for the width known to
    // work.
    BreakLines(high, spacing);
}

/// Shortens a single line that is too wide. The cut may be within a word.
void TextLayout::CutLine(float width, float spacing)
{
    if (m_pieces.empty()) return;
    Piece& line = m_pieces[0];
    float used = 0.0f;
    for (size_t i = line.begin; i < line.end; ++i) {
        const ShapedText::Character& character = m_text.Characters()[i];
        if (character.advance > 0.0f) used += character.advance + spacing;
        // Moving the end also ends the loop. Cutting only where a glyph starts keeps ligatures
        // whole. The piece's width stays as it was, since PlaceLine measures again.
        if (used - spacing > width && character.startsGlyph) line.end = i;
    }
}

bool TextLayout::Fits(const TextRoom& room, float fontSize, bool maySplitWords)
{
    float em = fontSize / Fonts::LineEms, scale = fontSize / room.fontSize;
    bool isOneLine = room.maxLines == 1;
    // A single line is broken only at line feeds and measured afterwards. Spacing shrinks along
    // with the font.
    bool isWhole = BreakLines(isOneLine ? INFINITY : (room.size.x + tolerance) / em, room.spacing.x * scale / em);
    auto lines = static_cast<float>(m_pieces.size());
    if (room.maxLines > 0 && static_cast<int>(m_pieces.size()) > room.maxLines) return false;
    if (isOneLine && !m_pieces.empty() && m_pieces[0].width * em > room.size.x + tolerance) return false;
    if (lines * fontSize + (lines - 1.0f) * room.spacing.y * scale > room.size.y + tolerance) return false;
    return isWhole || maySplitWords;
}

/// The largest whole size at which everything fits. Words are only split if they wouldn't fit at half the size, or at
/// the smallest readable one.
float TextLayout::ChooseFontSize(const TextRoom& room)
{
    if (Fits(room, room.fontSize, false)) return room.fontSize;
    // Searches by halves, which assumes that a text that fits also fits at smaller sizes. `low` is
    // returned untested if nothing above it fits. Rounding up keeps `middle` above `low`, so each
    // step narrows the range.
    auto largest = [&](int low, int high, bool maySplitWords) {
        while (low < high) {
            int middle = (low + high + 1) / 2;
            Fits(room, static_cast<float>(middle), maySplitWords) ? low = middle : high = middle - 1;
        }
        return low;
    };
    constexpr int legible = 28;
    int full = std::max(ToInt(room.fontSize), 1), least = std::clamp(full / 2, 1, legible);
    // Starting one below `least` makes failure visible: for size 40, `least` is 20, and 19 means
    // that no size from 20 up was found for whole words. Then sizes from 1 up are tried with split
    // words.
    int size = largest(least - 1, full, false);
    if (size < least) size = largest(1, full, true);
    return static_cast<float>(std::max(size, 1));
}

void TextLayout::Arrange(const TextRoom& room)
{
    m_fontSize = room.overflow == Overflow::Shrink ? ChooseFontSize(room) : room.fontSize;
    float em = m_fontSize / Fonts::LineEms, scale = m_fontSize / room.fontSize;
    Vec2 spacing = room.spacing * scale;
    m_lineStep = m_fontSize + spacing.y;

    bool isEndless = room.overflow == Overflow::Grow || (room.maxLines == 1 && room.overflow != Overflow::GrowHeight);
    const float width = isEndless ? INFINITY : (room.size.x + tolerance) / em;
    const bool isWhole = BreakLines(width, spacing.x / em);
    if (room.isBalanced && isWhole && !isEndless) Balance(width, spacing.x / em);
    size_t most = room.maxLines > 0 ? static_cast<size_t>(room.maxLines) : m_pieces.size();
    if (room.overflow == Overflow::Clamp) {
        // The last line needs no spacing below it, so one is added to the height: at size 20 and
        // spacing 4, a height of 92 gives 96 / 24 = 4 lines.
        float shown = std::floor((room.size.y + spacing.y + tolerance) / std::max(m_lineStep, 1.0f));
        most = std::min(most, static_cast<size_t>(std::max(shown, 1.0f)));
    }
    if (m_pieces.size() > most) m_pieces.resize(most);
    if (room.maxLines == 1 && room.overflow == Overflow::Clamp) CutLine(room.size.x / em, spacing.x / em);

    m_glyphs.clear();
    m_lines.clear();
    m_printedSize = Vec2(0.0f);
    for (const Piece& piece : m_pieces) {
        PlaceLine(piece, spacing.x);
        m_printedSize.x = std::max(m_printedSize.x, m_lines.back().width);
    }
    auto lines = static_cast<float>(m_lines.size());
    if (lines > 0.0f) m_printedSize.y = lines * m_fontSize + (lines - 1.0f) * spacing.y;
}

/// The run's glyphs that belong to a line. Along a run, character positions go up, or down if it reads from right to
/// left.
std::pair<size_t, size_t> TextLayout::GlyphsOf(const ShapedText::Run& run, const Piece& piece) const
{
    const ShapedGlyph* glyphs = m_text.Glyphs().data();
    auto find = [&](auto isBefore) {
        const ShapedGlyph* found = std::partition_point(glyphs + run.firstGlyph, glyphs + run.lastGlyph, isBefore);
        return static_cast<size_t>(found - glyphs);
    };
    if (run.level % 2 == 0)
        return {find([&](const ShapedGlyph& glyph) { return glyph.character < piece.begin; }),
                find([&](const ShapedGlyph& glyph) { return glyph.character < piece.end; })};
    // For characters 9, 8, 7, 6, 5 and a piece from 6 to 8, the first search skips 9 and 8, and
    // the second stops before 5, which leaves 7 and 6.
    return {find([&](const ShapedGlyph& glyph) { return glyph.character >= piece.end; }),
            find([&](const ShapedGlyph& glyph) { return glyph.character >= piece.begin; })};
}

/// Places the line's parts from left to right, whatever the order in which the text reads.
void TextLayout::PlaceLine(const Piece& piece, float spacing)
{
    m_order.clear();
    uint8_t highest = 0;
    for (const ShapedText::Run& run : m_text.Runs()) {
        if (run.end <= piece.begin || run.begin >= piece.end) continue;
        m_order.push_back(&run);
        highest = std::max(highest, run.level);
    }
    // From the highest level down, neighbouring runs of at least that level are reversed. Levels
    // 1, 2, 1, as for a number between Hebrew words, stay in place at 2 and are reversed as a
    // whole at 1. Only runs change places, as the glyphs within each already go from left to
    // right.
    for (uint8_t level = highest; level > 0; --level)
        for (auto run = m_order.begin(); run != m_order.end();) {
            auto isBelow = [&](const ShapedText::Run* other) { return other->level < level; };
            auto begin = std::find_if_not(run, m_order.end(), isBelow);
            run = std::find_if(begin, m_order.end(), isBelow);
            std::reverse(begin, run);
        }

    float em = m_fontSize / Fonts::LineEms, x = 0.0f;
    Line line{m_glyphs.size(), 0, 0.0f};
    for (const ShapedText::Run* run : m_order) {
        auto [first, last] = GlyphsOf(*run, piece);
        for (size_t i = first; i < last; ++i) {
            const ShapedGlyph& shaped = m_text.Glyphs()[i];
            float advance = shaped.advance > 0.0f ? shaped.advance * em + spacing : 0.0f;
            uint16_t style = m_text.Styled().styleOf[shaped.character];
            Vec2 place(x + shaped.x * em, shaped.y * em);
            m_glyphs.push_back({run->font, shaped.glyph, style, place, advance});
            x += advance;
        }
    }
    line.end = m_glyphs.size();
    // Three glyphs of 10 with spacing 2 end at 36, but the line is 34 wide.
    if (x > 0.0f) line.width = x - spacing;
    m_lines.push_back(line);
}
