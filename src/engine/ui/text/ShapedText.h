// A text as glyphs, in runs of one font and one direction, with the points at which its lines may be broken. Measures
// are in ems, so that any font size can be tried without shaping again.
#pragma once

#include "engine/ui/text/FontFace.h"
#include "engine/ui/text/Fonts.h"
#include "engine/ui/text/Markup.h"

#include <string_view>
#include <vector>

class ShapedText
{
public:
    enum class BreakAfter : uint8_t
    {
        No,
        Space, // a space, which vanishes where a line is broken
        May,
        Must
    };
    struct Character
    {
        float advance = 0.0f; // width of all glyphs that show the character
        BreakAfter breakAfter = BreakAfter::No;
        bool startsGlyph = false; // whether a line that is too long may be split before this character
        uint8_t level = 0;        // writing direction: odd numbers are right to left
    };
    struct Run
    {
        size_t begin, end; // indexes of the first character, and of the one behind the last
        // indexes of the first glyph, and of the one behind the last; glyphs are always in order from left to right
        size_t firstGlyph, lastGlyph;
        FontChoice font;
        uint8_t level;
    };

    /// Shapes a text. If isOneLine is set, its line breaks count as spaces.
    void Set(std::string_view text, bool usesMarkup, std::string_view family, bool isOneLine);

    const StyledText& Styled() const { return m_styled; }
    const std::vector<Character>& Characters() const { return m_characters; }
    const std::vector<Run>& Runs() const { return m_runs; }
    const std::vector<ShapedGlyph>& Glyphs() const { return m_glyphs; }

private:
    void FindLevels(size_t begin, size_t end);
    void FindRuns(size_t begin, size_t end, std::string_view family);
    void FindBreaks();

    StyledText m_styled;
    std::vector<Character> m_characters;
    std::vector<Run> m_runs;
    std::vector<ShapedGlyph> m_glyphs;
};
