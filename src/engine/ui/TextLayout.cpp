/*
 * Turns text into placed glyphs in two stages. SetText parses it, groups its characters into runs,
 * shapes them, and notes for each character its advance in ems and whether a line may end after
 * it, none of which depends on the font size. Arrange then settles the size, has BreakLines cut
 * the characters into pieces, and places their glyphs in units. It works on what SetText left in
 * the members, so SetText has to come first. Each BreakLines call replaces m_pieces, so the last
 * one counts.
 */
#include "engine/ui/TextLayout.h"

#include "engine/ui/FontFace.h"
#include "engine/ui/Fonts.h"
#include "engine/ui/Label.h"

#include <fribidi.h>
#include <hb.h>

#include <algorithm>
#include <cctype>
#include <cmath>

TextLayout::TextLayout() = default;
TextLayout::~TextLayout() = default;

void TextLayout::SetText(std::string_view text, bool usesMarkup, std::string_view family, bool isOneLine)
{
    Markup::Parse(text, usesMarkup, m_text);
    auto& characters = m_text.characters;
    if (isOneLine) std::replace(characters.begin(), characters.end(), U'\n', U' ');

    m_runs.clear();
    m_shaped.clear();
    // Level 0, left to right, is what remains where FindLevels returns early or fails.
    m_levels.assign(characters.size(), 0);
    for (size_t begin = 0; begin < characters.size();) {
        auto lineEnd = std::find(characters.begin() + static_cast<long>(begin), characters.end(), U'\n');
        auto end = static_cast<size_t>(lineEnd - characters.begin());
        ShapeParagraph(begin, end, family);
        // A line break belongs to no run and thus gets no glyph: "ab\ncd" gives the paragraphs 0
        // to 2 and 3 to 5, ends excluded.
        begin = end + 1;
    }
    FindBreaks();
}

// --- Shaping

/// Which characters run which way. Only texts with right-to-left letters need the whole procedure.
static void FindLevels(const char32_t* characters, size_t count, uint8_t* levels)
{
    if (std::all_of(characters, characters + count, [](char32_t c) { return c < 0x590; })) return;
    auto length = static_cast<FriBidiStrIndex>(count);
    const auto* text = reinterpret_cast<const FriBidiChar*>(characters);
    std::vector<FriBidiCharType> types(count);
    std::vector<FriBidiBracketType> brackets(count);
    std::vector<FriBidiLevel> found(count);
    fribidi_get_bidi_types(text, length, types.data());
    fribidi_get_bracket_types(text, length, types.data(), brackets.data());
    FriBidiParType direction = FRIBIDI_PAR_ON;
    if (fribidi_get_par_embedding_levels_ex(types.data(), brackets.data(), length, &direction, found.data()) == 0)
        return;
    std::transform(found.begin(), found.end(), levels, [](FriBidiLevel level) { return static_cast<uint8_t>(level); });
}

/// Letters of different scripts are shaped apart; digits and signs go with those before them.
static hb_script_t ScriptOf(char32_t character, hb_script_t before)
{
    // Also keeps isalpha within the range it is defined for. In "abc 12" the blank and the digits
    // stay Latin.
    if (character < 0x80 && !std::isalpha(static_cast<int>(character))) return before;
    hb_script_t script = hb_unicode_script(hb_unicode_funcs_get_default(), character);
    bool isShared = script == HB_SCRIPT_COMMON || script == HB_SCRIPT_INHERITED || script == HB_SCRIPT_UNKNOWN;
    return isShared ? before : script;
}

void TextLayout::ShapeParagraph(size_t begin, size_t end, std::string_view family)
{
    const auto& characters = m_text.characters;
    if (begin == end) return;
    FindLevels(&characters[begin], end - begin, &m_levels[begin]);

    hb_script_t script = HB_SCRIPT_COMMON;
    size_t first = m_runs.size();
    for (size_t i = begin; i < end; ++i) {
        const TextStyle& style = m_text.styles[m_text.styleOf[i]];
        FontChoice choice = Fonts::Choose(family, characters[i], style.isBold, style.isItalic);
        hb_script_t own = ScriptOf(characters[i], script);
        // Signs at a paragraph's start have no script yet and don't end the run: "12ab" can be one
        // run, while a Greek letter after a Latin one starts another.
        bool isOtherScript = own != script && script != HB_SCRIPT_COMMON;
        script = own;
        if (m_runs.size() > first && !isOtherScript) {
            Run& last = m_runs.back();
            bool isBlank = characters[i] == U' '; // needs no face of its own
            bool isSame =
                last.face == choice.face && last.needsBold == choice.needsBold && last.needsSlant == choice.needsSlant;
            if (last.level == m_levels[i] && (isSame || (isBlank && last.face))) {
                last.end = i + 1;
                continue;
            }
        }
        m_runs.push_back({i, i + 1, 0, 0, choice.face, choice.needsBold, choice.needsSlant, m_levels[i]});
    }
    // Shaping waits until the runs are complete, because letters can join or kern with their
    // neighbours. A run without a face keeps an empty range of glyphs.
    for (size_t i = first; i < m_runs.size(); ++i) {
        Run& run = m_runs[i];
        run.firstGlyph = m_shaped.size();
        if (run.face) run.face->Shape(characters, run.begin, run.end, run.level % 2 == 1, m_shaped);
        run.lastGlyph = m_shaped.size();
    }
}

static bool IsIdeograph(char32_t c)
{
    // Chinese characters, kana and full-width forms, between which a line may break without a
    // space. Hangul syllables start at 0xAC00, outside these ranges, so Korean breaks at its
    // spaces.
    return (c >= 0x2E80 && c < 0xA000) || (c >= 0xF900 && c < 0xFB00) || (c >= 0xFF00 && c < 0xFFF0) || c >= 0x20000;
}

void TextLayout::FindBreaks()
{
    const auto& characters = m_text.characters;
    m_advances.assign(characters.size(), 0.0f);
    m_startsGlyph.assign(characters.size(), 0);
    // Several glyphs of one character add up. Where one glyph stands for several letters, the
    // others keep an advance of 0 and no start, so a forced split can't fall inside it.
    for (const ShapedGlyph& glyph : m_shaped) {
        m_advances[glyph.character] += glyph.advance;
        m_startsGlyph[glyph.character] = 1;
    }
    m_breaks.assign(characters.size(), BreakAfter::No);
    for (size_t i = 0; i < characters.size(); ++i) {
        char32_t c = characters[i], next = i + 1 < characters.size() ? characters[i + 1] : U'\0';
        // The order matters: the wide space 0x3000 is caught before IsIdeograph would match it. A
        // hyphen needs a visible character before it and no digit after it, so "well-known" may
        // break but "-5" and "3-4" may not.
        if (c == U'\n')
            m_breaks[i] = BreakAfter::Must;
        else if (c == U' ' || c == U'\t' || c == U'\x200B' || (c >= 0x2000 && c <= 0x2006) || c == 0x3000)
            m_breaks[i] = BreakAfter::Space;
        else if ((c == U'-' && next > U'9' && i > 0 && characters[i - 1] > U' ') || c == 0x2013 || c == 0x2014 ||
                 (IsIdeograph(c) && next > U' ') || IsIdeograph(next))
            m_breaks[i] = BreakAfter::May;
    }
}

// --- Lines

bool TextLayout::BreakLines(float width, float spacing)
{
    m_pieces.clear();
    bool isWhole = true;
    // Greedy: breakAt is the position after the last chance to break, breakWidth the width up to
    // there. A character that overruns the width sends the loop back to the new line's start. With
    // width 5, advances of 1 and no spacing, "aa bbb" overruns at the last b and breaks at 3,
    // which gives the pieces 0 to 2 and 3 to 6.
    size_t count = m_text.characters.size(), start = 0, breakAt = 0;
    float lineWidth = 0.0f, textWidth = 0.0f, breakWidth = 0.0f; // the last two without spaces at the end
    auto endLine = [&](size_t end, float endWidth, size_t next) {
        m_pieces.push_back({start, end, endWidth});
        start = breakAt = next;
        lineWidth = textWidth = breakWidth = 0.0f;
    };
    // The spaces at which a line is broken vanish; those that were written at its end stay, as text fields need.
    auto wrap = [&](size_t at) {
        size_t end = at;
        while (end > start && m_breaks[end - 1] == BreakAfter::Space) --end;
        endLine(end, breakWidth, at);
    };
    for (size_t i = 0; i < count;) {
        if (m_breaks[i] == BreakAfter::Must) {
            endLine(i, lineWidth, i + 1);
            i = start;
            continue;
        }
        if (m_advances[i] > 0.0f) lineWidth += m_advances[i] + spacing;
        if (m_breaks[i] != BreakAfter::Space) {
            // A line keeps at least one character, however narrow the room, or the loop wouldn't
            // end. Spaces are not tested and may hang over.
            bool isTooLong = lineWidth - spacing > width && i > start;
            if (isTooLong && (breakAt > start || m_startsGlyph[i])) {
                isWhole &= breakAt > start;
                breakAt > start ? wrap(breakAt) : endLine(i, textWidth, i);
                i = start;
                continue;
            }
            textWidth = lineWidth;
        }
        if (m_breaks[i++] != BreakAfter::No) {
            breakAt = i;
            breakWidth = textWidth;
        }
    }
    // Text that ends in a line break gets an empty last line: "ab\n" gives 0 to 2 and 3 to 3.
    if (start < count || (count > 0 && m_breaks[count - 1] == BreakAfter::Must)) endLine(count, lineWidth, count);
    return isWhole;
}

/// A single line that is too long loses letters, not whole words.
void TextLayout::CutLine(float width, float spacing)
{
    if (m_pieces.empty()) return;
    Piece& line = m_pieces[0];
    float used = 0.0f;
    for (size_t i = line.begin; i < line.end; ++i) {
        used += m_advances[i] > 0.0f ? m_advances[i] + spacing : 0.0f;
        // Moving line.end also ends the loop. The piece's width is now out of date, but PlaceLine
        // measures the glyphs anew.
        if (used - spacing > width && m_startsGlyph[i]) line.end = i;
    }
}

bool TextLayout::Fits(const TextRoom& room, float fontSize, bool maySplitWords)
{
    float em = fontSize / Fonts::LineEms, scale = fontSize / room.fontSize;
    bool isOneLine = room.maxLines == 1;
    // A single line is broken at infinity and its width tested below, since wrapping would hide
    // how long it is. Spacing is meant for room.fontSize, so it shrinks along with the text.
    bool isWhole = BreakLines(isOneLine ? INFINITY : (room.size.x + 0.01f) / em, room.spacing.x * scale / em);
    auto lines = static_cast<float>(m_pieces.size());
    if (room.maxLines > 0 && static_cast<int>(m_pieces.size()) > room.maxLines) return false;
    if (isOneLine && !m_pieces.empty() && m_pieces[0].width * em > room.size.x + 0.01f) return false;
    if (lines * fontSize + (lines - 1.0f) * room.spacing.y * scale > room.size.y + 0.01f) return false;
    return isWhole || maySplitWords;
}

/// The largest whole size at which everything fits. Words are split only where half the size wouldn't save them.
float TextLayout::ChooseFontSize(const TextRoom& room)
{
    if (Fits(room, room.fontSize, false)) return room.fontSize;
    auto largest = [&](int low, int high, bool maySplitWords) {
        while (low < high) {
            // Rounding up lets low = middle make progress; otherwise two neighbouring sizes would
            // loop forever.
            int middle = (low + high + 1) / 2;
            Fits(room, static_cast<float>(middle), maySplitWords) ? low = middle : high = middle - 1;
        }
        return low;
    };
    int full = std::max(ToInt(room.fontSize), 1), half = std::max(full / 2, 1);
    // half - 1 stands for no success: with 32 asked for, the search runs from 15 to 32, and 15
    // means that no size it tried kept the words whole. Only then is splitting allowed, and 1 is
    // returned even if that doesn't fit either.
    int size = largest(half - 1, full, false);
    if (size < half) size = largest(1, full, true);
    return static_cast<float>(std::max(size, 1));
}

void TextLayout::Arrange(const TextRoom& room)
{
    m_fontSize = room.overflow == Overflow::Shrink ? ChooseFontSize(room) : room.fontSize;
    float em = m_fontSize / Fonts::LineEms, scale = m_fontSize / room.fontSize;
    Vec2 spacing = room.spacing * scale;
    m_lineStep = m_fontSize + spacing.y;

    bool isEndless = room.overflow == Overflow::Grow || (room.maxLines == 1 && room.overflow != Overflow::GrowHeight);
    // Broken again even after ChooseFontSize, whose last try may have been at another size than
    // the one it chose.
    BreakLines(isEndless ? INFINITY : (room.size.x + 0.01f) / em, spacing.x / em);
    size_t most = room.maxLines > 0 ? static_cast<size_t>(room.maxLines) : m_pieces.size();
    if (room.overflow == Overflow::Clamp) {
        // The last line needs no spacing below it: at a height of 68 with lines of 20 and spacing
        // 4, 72 / 24 gives 3.
        float shown = std::floor((room.size.y + spacing.y + 0.01f) / std::max(m_lineStep, 1.0f));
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

/// Those of a run that belong to a line. Characters go up along a run, or down where it reads from right to left.
std::pair<size_t, size_t> TextLayout::GlyphsOf(const Run& run, const Piece& piece) const
{
    auto begin = m_shaped.begin() + static_cast<long>(run.firstGlyph);
    auto end = m_shaped.begin() + static_cast<long>(run.lastGlyph);
    auto find = [&](auto isBefore) {
        return static_cast<size_t>(std::partition_point(begin, end, isBefore) - m_shaped.begin());
    };
    if (run.level % 2 == 0)
        return {find([&](const ShapedGlyph& glyph) { return glyph.character < piece.begin; }),
                find([&](const ShapedGlyph& glyph) { return glyph.character < piece.end; })};
    // Glyphs are stored from left to right, so here the characters fall and the bounds swap. For
    // the characters 14 down to 10 and a piece from 10 up to 13, glyphs 2 up to 5 of the run
    // remain.
    return {find([&](const ShapedGlyph& glyph) { return glyph.character >= piece.end; }),
            find([&](const ShapedGlyph& glyph) { return glyph.character >= piece.begin; })};
}

/// From left to right, whatever the order in which the text reads.
void TextLayout::PlaceLine(const Piece& piece, float spacing)
{
    m_order.clear();
    uint8_t highest = 0;
    for (const Run& run : m_runs) {
        if (run.end <= piece.begin || run.begin >= piece.end) continue;
        m_order.push_back(run);
        highest = std::max(highest, run.level);
    }
    // Reorders whole runs by the Unicode rule: from the highest level down to 1, each stretch at
    // that level or above is reversed. Runs A to E with levels 0, 1, 2, 1, 0 end as A D C B E.
    for (uint8_t level = highest; level > 0; --level)
        for (size_t i = 0; i < m_order.size(); ++i) {
            size_t begin = i;
            while (i < m_order.size() && m_order[i].level >= level) ++i;
            std::reverse(m_order.begin() + static_cast<long>(begin), m_order.begin() + static_cast<long>(i));
        }

    float em = m_fontSize / Fonts::LineEms, x = 0.0f;
    Line line{m_glyphs.size(), 0, 0.0f};
    for (const Run& run : m_order) {
        auto [first, last] = GlyphsOf(run, piece);
        for (size_t i = first; i < last; ++i) {
            const ShapedGlyph& shaped = m_shaped[i];
            float advance = shaped.advance > 0.0f ? shaped.advance * em + spacing : 0.0f;
            m_glyphs.push_back({run.face,
                                shaped.glyph,
                                m_text.styleOf[shaped.character],
                                run.needsBold,
                                run.needsSlant,
                                {x + shaped.x * em, shaped.y * em},
                                advance});
            x += advance;
        }
    }
    line.end = m_glyphs.size();
    // The spacing after the last glyph doesn't count.
    line.width = std::max(x - (x > 0.0f ? spacing : 0.0f), 0.0f);
    m_lines.push_back(line);
}
