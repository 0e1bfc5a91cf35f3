// One font file: shapes runs of characters and draws single glyphs.
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

struct ShapedGlyph
{
    uint32_t glyph = 0;
    uint32_t character = 0; // the first character that the glyph stands for
    float advance = 0.0f;   // width of the glyph; like x and y, in ems
    float x = 0.0f, y = 0.0f;
};

/// How a glyph is drawn into the atlas.
struct GlyphLook
{
    uint32_t glyph = 0;
    uint32_t size = 0;   // size of the em, in 64ths of a pixel
    uint16_t stroke = 0; // width of the outline in 64ths of a pixel
    uint8_t shift = 0;   // how far the glyph is moved to the right, in quarters of a pixel
    bool isBold = false; // thickened by the program, for families without a bold face
    bool isSlanted = false;

    bool operator==(const GlyphLook&) const = default;
};

struct GlyphPicture
{
    int width = 0, height = 0;
    int left = 0, top = 0; // position of the picture's upper left corner, seen from the glyph's origin; y points up
    std::vector<uint8_t> pixels;
};

class FontFace
{
public:
    /// Opens one of the faces in a font file; most have a single one. Null if the bytes aren't a font.
    static std::unique_ptr<FontFace> Open(std::string bytes, int face = 0);
    ~FontFace();

    uint32_t Id() const { return m_id; }
    bool Has(char32_t character) const;
    /// Adds the glyphs of part of a paragraph, from left to right.
    void Shape(const std::vector<char32_t>& paragraph, size_t begin, size_t end, bool isRightToLeft,
               std::vector<ShapedGlyph>& into) const;
    void Draw(const GlyphLook& look, GlyphPicture& into) const;

private:
    struct Library;
    struct Parts;
    FontFace() = default;
    std::unique_ptr<Parts> m_parts;
    uint32_t m_id = 0;
};
