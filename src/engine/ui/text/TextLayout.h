// A text's lines and where each glyph stands: arranged again when its room changes. Owned by a label.
#pragma once

#include "engine/base/Math.h"
#include "engine/ui/text/ShapedText.h"

#include <string_view>
#include <utility>
#include <vector>

enum class Overflow : int;

/// The space and the settings for a text, in units.
struct TextRoom
{
    Overflow overflow{};
    Vec2 size{0.0f};
    float fontSize = 32.0f; // the font's size, which is also the distance from line to line without `spacing`
    Vec2 spacing{0.0f};
    int maxLines = 0;        // most lines of the text; 0: any number
    bool isBalanced = false; // whether a few lines should be about equally long, so that the last one isn't one word
};

class TextLayout
{
public:
    struct Glyph
    {
        FontChoice font;
        uint32_t index = 0;
        uint16_t style = 0;
        Vec2 place{0.0f}; // position on the line's baseline, from the line's left end
        float advance = 0.0f;
    };
    struct Line
    {
        size_t begin = 0, end = 0; // index of the line's first glyph, and the index after its last one
        float width = 0.0f;
    };

    /// Sets the text; Arrange must be called afterwards. If isOneLine is set, line breaks count as spaces.
    void SetText(std::string_view text, bool usesMarkup, std::string_view family, bool isOneLine)
    {
        m_text.Set(text, usesMarkup, family, isOneLine);
    }
    void Arrange(const TextRoom& room);

    const StyledText& Text() const { return m_text.Styled(); }
    const std::vector<Glyph>& Glyphs() const { return m_glyphs; }
    const std::vector<Line>& Lines() const { return m_lines; }
    Vec2 PrintedSize() const { return m_printedSize; }
    /// Whether lines begin at their right ends.
    bool IsRightToLeft() const { return !m_text.Characters().empty() && m_text.Characters()[0].level % 2 == 1; }
    /// The size at which the text is drawn: smaller than the one asked for if the text had to shrink.
    float FontSize() const { return m_fontSize; }
    /// The distance from line to line.
    float LineStep() const { return m_lineStep; }

private:
    struct Piece // the part of the text that forms one line
    {
        size_t begin, end;
        float width; // width of the line in ems
    };

    /// Breaks the text into lines; both values are in ems. False if a word had to be split.
    bool BreakLines(float width, float spacing);
    void Balance(float width, float spacing);
    void CutLine(float width, float spacing);
    bool Fits(const TextRoom& room, float fontSize, bool maySplitWords);
    float ChooseFontSize(const TextRoom& room);
    void PlaceLine(const Piece& piece, float spacing);
    std::pair<size_t, size_t> GlyphsOf(const ShapedText::Run& run, const Piece& piece) const;

    ShapedText m_text;
    std::vector<Piece> m_pieces;
    std::vector<const ShapedText::Run*> m_order; // parts of the line being placed, from left to right
    std::vector<Glyph> m_glyphs;
    std::vector<Line> m_lines;
    Vec2 m_printedSize{0.0f};
    float m_fontSize = 0.0f;
    float m_lineStep = 0.0f;
};
