/*
 * Turns marked-up text into glyphs and notes for each character its width, its direction and
 * whether a line may end after it. Set does the work in a fixed order: directions are found per
 * paragraph, runs are cut where direction, font or script changes, each run is shaped, and the
 * glyphs' widths are then added to their characters. Line feeds separate paragraphs and belong to
 * no run. Runs and glyphs count characters from the start of the whole text, not of their
 * paragraph.
 */
#include "engine/ui/text/ShapedText.h"

#include <fribidi.h>
#include <hb.h>

#include <algorithm>
#include <string_view>
#include <utility>

void ShapedText::Set(std::string_view text, bool usesMarkup, std::string_view family, bool isOneLine)
{
    Markup::Parse(text, usesMarkup, m_styled);
    auto& characters = m_styled.characters;
    if (isOneLine) std::replace(characters.begin(), characters.end(), U'\n', U' ');
    // Also resets every level to 0, left to right, which FindLevels leaves in place when it
    // returns early.
    m_characters.assign(characters.size(), Character());
    m_runs.clear();
    m_glyphs.clear();

    for (size_t begin = 0; begin < characters.size();) { // paragraph by paragraph
        auto lineBreak = std::find(characters.begin() + static_cast<long>(begin), characters.end(), U'\n');
        auto end = static_cast<size_t>(lineBreak - characters.begin());
        FindLevels(begin, end);
        FindRuns(begin, end, family);
        // Steps over the line feed; if none was found, this ends the loop.
        begin = end + 1;
    }
    for (Run& run : m_runs) {
        run.firstGlyph = m_glyphs.size();
        // Without a font, the run keeps an empty range of glyphs, and its characters have no
        // width.
        if (run.font.face) run.font.face->Shape(characters, run.begin, run.end, run.level % 2 == 1, m_glyphs);
        run.lastGlyph = m_glyphs.size();
    }
    for (const ShapedGlyph& glyph : m_glyphs) {
        // One character may have several glyphs, whose widths add up. One that shares a ligature
        // with its neighbour may have none: it keeps width 0, and no word is split in front of it.
        m_characters[glyph.character].advance += glyph.advance;
        m_characters[glyph.character].startsGlyph = true;
    }
    FindBreaks();
}

static bool IsDigit(char32_t c) { return c >= U'0' && c <= U'9'; }

/// Keeps a number's sign in front of it and its percent sign behind it, in both writing directions: "+25%".
static void JoinSigns(std::u32string_view text, std::vector<FriBidiCharType>& types)
{
    const auto isDigit = [&](size_t i) { return i < text.size() && IsDigit(text[i]); };
    for (size_t i = 0; i < text.size(); ++i) {
        const bool isSign = text[i] == U'+' || text[i] == U'-' || text[i] == U'\u2212';
        const bool followsNumber = i > 0 && isDigit(i - 1);
        // In "+25%", the plus and the percent sign become numbers like the digits between them;
        // the minus in "3-5" follows a digit and keeps its type.
        if ((isSign && !followsNumber && isDigit(i + 1)) || (text[i] == U'%' && followsNumber))
            types[i] = FRIBIDI_TYPE_AN;
    }
}

/// Keeps "3 / 5" in order like "3/5": the blanks around its slash would reverse it among right-to-left letters.
static void JoinFractions(std::u32string_view text, std::vector<FriBidiCharType>& types)
{
    for (size_t slash = text.find(U'/'); slash != text.npos; slash = text.find(U'/', slash + 1)) {
        // In "3 / 5", `before` is 0 and `after` is 4, so places 1 to 3 are filled. "a / 5" is left
        // alone.
        const size_t before = text.find_last_not_of(U"/ ", slash), after = text.find_first_not_of(U"/ ", slash);
        if (before == text.npos || after == text.npos || !IsDigit(text[before]) || !IsDigit(text[after])) continue;
        std::fill(types.begin() + static_cast<long>(before) + 1, types.begin() + static_cast<long>(after),
                  FRIBIDI_TYPE_AN);
    }
}

/// Finds out which characters are written from right to left. Paragraphs without such letters need no further work.
void ShapedText::FindLevels(size_t begin, size_t end)
{
    const char32_t* text = m_styled.characters.data() + begin;
    size_t count = end - begin;
    // The Hebrew block starts at 0x590; the scripts below it, such as Latin, Greek and Cyrillic,
    // are written from left to right.
    if (std::all_of(text, text + count, [](char32_t c) { return c < 0x590; })) return;
    auto length = static_cast<FriBidiStrIndex>(count);
    std::vector<FriBidiCharType> types(count);
    std::vector<FriBidiBracketType> brackets(count);
    std::vector<FriBidiLevel> levels(count);
    FriBidiParType direction = FRIBIDI_PAR_ON; // the text's direction, by its first letter
    const auto* letters = reinterpret_cast<const FriBidiChar*>(text);
    fribidi_get_bidi_types(letters, length, types.data());
    JoinSigns({text, count}, types);
    JoinFractions({text, count}, types);
    fribidi_get_bracket_types(letters, length, types.data(), brackets.data());
    if (!fribidi_get_par_embedding_levels_ex(types.data(), brackets.data(), length, &direction, levels.data())) return;
    for (size_t i = 0; i < count; ++i) m_characters[begin + i].level = static_cast<uint8_t>(levels[i]);
}

/// The script of a character. Each script is shaped separately; digits and signs take that of the characters before
/// them.
static hb_script_t ScriptOf(char32_t character, hb_script_t before)
{
    if (character < U'A') return before;
    hb_script_t script = hb_unicode_script(hb_unicode_funcs_get_default(), character);
    bool isShared = script == HB_SCRIPT_COMMON || script == HB_SCRIPT_INHERITED || script == HB_SCRIPT_UNKNOWN;
    return isShared ? before : script;
}

void ShapedText::FindRuns(size_t begin, size_t end, std::string_view family)
{
    hb_script_t script = HB_SCRIPT_COMMON;
    for (size_t i = begin; i < end; ++i) {
        char32_t character = m_styled.characters[i];
        const TextStyle& style = m_styled.styles[m_styled.styleOf[i]];
        FontChoice font = Fonts::Choose(family, character, style.isBold, style.isItalic);
        hb_script_t before = std::exchange(script, ScriptOf(character, script));
        // Signs at the start of a paragraph have no script yet, so the first letter may join their
        // run, as in "(a".
        bool isOtherScript = script != before && before != HB_SCRIPT_COMMON;
        // The check of `i` keeps a run from reaching back into the paragraph before.
        if (i > begin && !isOtherScript) {
            Run& last = m_runs.back();
            bool isBlank = character == U' ' && last.font.face; // a space takes the font of the character before it
            if (last.level == m_characters[i].level && (last.font == font || isBlank)) {
                last.end = i + 1;
                continue;
            }
        }
        m_runs.push_back({i, i + 1, 0, 0, font, m_characters[i].level});
    }
}

/// Chinese and Japanese are written without spaces, and may be broken nearly everywhere.
static bool IsIdeograph(char32_t c)
{
    // Hangul syllables lie outside these ranges, so Korean is broken at its spaces.
    return (c >= 0x2E80 && c < 0xA000) || (c >= 0xF900 && c < 0xFB00) || (c >= 0xFF00 && c < 0xFFF0) || c >= 0x20000;
}

void ShapedText::FindBreaks()
{
    const auto& text = m_styled.characters;
    for (size_t i = 0; i < text.size(); ++i) {
        char32_t before = i > 0 ? text[i - 1] : U' ', c = text[i], next = i + 1 < text.size() ? text[i + 1] : U' ';
        // "well-known" may be broken after its hyphen, but "3-5" and " -x" may not.
        bool isHyphen = c == U'-' && before > U' ' && next > U'9'; // before a digit, it is a minus
        bool isDash = c == U'\u2013' || c == U'\u2014';
        BreakAfter& breakAfter = m_characters[i].breakAfter;
        // The order matters: U+3000 is also in the range of IsIdeograph, but must count as a
        // space, which vanishes at a break.
        if (c == U'\n')
            breakAfter = BreakAfter::Must;
        else if (c == U' ' || c == U'\t' || c == U'\u200B' || c == U'\u3000')
            breakAfter = BreakAfter::Space;
        else if (isHyphen || isDash || (next > U' ' && (IsIdeograph(c) || IsIdeograph(next))))
            breakAfter = BreakAfter::May;
    }
}
