// A text's glyphs and lines: shaped once when the text changes, arranged again when its room does. Owned by a label.
#pragma once

#include "engine/base/Math.h"
#include "engine/ui/Markup.h"

#include <string>
#include <string_view>
#include <vector>

class FontFace;
struct ShapedGlyph;
enum class Overflow : int;

/// What a text has to go by. In units.
struct TextRoom
{
    Overflow overflow{};
    Vec2 size{0.0f};
    float fontSize = 32.0f; // from line to line, before spacing
    Vec2 spacing{0.0f};
    int maxLines = 0; // 0: any number
};

class TextLayout
{
public:
    struct Glyph
    {
        const FontFace* face = nullptr;
        uint32_t index = 0;
        uint16_t style = 0;
        bool needsBold = false;
        bool needsSlant = false;
        Vec2 place{0.0f}; // on its line's baseline, from the line's left end
        float advance = 0.0f;
    };
    struct Line
    {
        size_t begin = 0, end = 0; // glyphs
        float width = 0.0f;
    };

    TextLayout();
    ~TextLayout();

    /// On one line, line breaks count as spaces.
    void SetText(std::string_view text, bool usesMarkup, std::string_view family, bool isOneLine);
    void Arrange(const TextRoom& room);

    const StyledText& Text() const { return m_text; }
    const std::vector<Glyph>& Glyphs() const { return m_glyphs; }
    const std::vector<Line>& Lines() const { return m_lines; }
    Vec2 PrintedSize() const { return m_printedSize; }
    /// Smaller than asked for where the text had to shrink.
    float FontSize() const { return m_fontSize; }
    /// From line to line.
    float LineStep() const { return m_lineStep; }

private:
    enum class BreakAfter : uint8_t
    {
        No,
        Space, // which doesn't count at a line's end
        May,
        Must
    };
    struct Run // of characters with one face and one direction
    {
        size_t begin, end;
        size_t firstGlyph, lastGlyph; // left to right
        const FontFace* face;
        bool needsBold, needsSlant;
        uint8_t level; // odd: right to left
    };
    struct Piece // of the text, that makes a line
    {
        size_t begin, end;
        float width; // ems
    };

    void ShapeParagraph(size_t begin, size_t end, std::string_view family);
    void FindBreaks();
    /// False when a word had to be split.
    bool BreakLines(float width, float spacing);
    void CutLine(float width, float spacing);
    bool Fits(const TextRoom& room, float fontSize, bool maySplitWords);
    float ChooseFontSize(const TextRoom& room);
    std::pair<size_t, size_t> GlyphsOf(const Run& run, const Piece& piece) const;
    void PlaceLine(const Piece& piece, float spacing);

    StyledText m_text;
    std::vector<uint8_t> m_levels;
    std::vector<Run> m_runs;
    std::vector<ShapedGlyph> m_shaped;
    std::vector<float> m_advances;      // of each character, in ems
    std::vector<uint8_t> m_startsGlyph; // characters where a line may be split by force
    std::vector<BreakAfter> m_breaks;
    std::vector<Piece> m_pieces;
    std::vector<Run> m_order; // scratch for one line

    std::vector<Glyph> m_glyphs;
    std::vector<Line> m_lines;
    Vec2 m_printedSize{0.0f};
    float m_fontSize = 0.0f;
    float m_lineStep = 0.0f;
};
