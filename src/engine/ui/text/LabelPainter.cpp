/*
 * Converts glyphs that are already laid out, in units, into textured quads aligned to pixels. The
 * constructor fixes the scale between units and pixels; TurnAbout, if needed, must come before
 * Paint, since each quad is mirrored as it is added. Paint fetches a line's glyphs from the atlas
 * one by one, then draws underlines and strikes with the atlas's white corner. Positions are
 * rounded in pixels and divided back into units.
 */
#include "engine/ui/text/LabelPainter.h"

#include "engine/ui/drawing/WidgetQuads.h"
#include "engine/ui/text/FontFace.h"
#include "engine/ui/text/Fonts.h"
#include "engine/ui/text/GlyphAtlas.h"

#include <algorithm>
#include <cmath>

/// Larger letters are drawn at this size and stretched, since they must fit on the atlas.
static constexpr float largestEm = 640.0f; // pixels

LabelPainter::LabelPainter(WidgetQuads& quads, const TextLayout& layout)
    : m_quads(quads), m_layout(layout), m_em(layout.FontSize() / Fonts::LineEms)
{
    // Set here and not in the initializer list, because m_em is declared after m_pixelsPerUnit and
    // would not have its value yet.
    m_pixelsPerUnit = std::min(quads.PixelsPerUnit(), largestEm / m_em);
    quads.KeepOnPixels();
}

/// Rounds `middle` to half a pixel, so that mirrored letters lie on whole ones. Otherwise they would be blurred.
void LabelPainter::TurnAbout(float middle)
{
    // At one pixel per unit, 10.3 becomes 10.5: mirroring then computes 21 - x, which keeps whole
    // pixels whole.
    m_turnedAbout = std::round(2.0f * middle * m_pixelsPerUnit) / m_pixelsPerUnit / 2.0f;
}

void LabelPainter::Add(Vec4 bounds, Vec4 uv, uint32_t bottomColor, uint32_t topColor)
{
    if (m_turnedAbout) {
        const float both = 2.0f * *m_turnedAbout;
        bounds = {both - bounds.z, bounds.y, both - bounds.x, bounds.w};
        // Left and right change places in the texture too, so that the letter is flipped within
        // its quad and the label's own mirroring turns it back.
        uv = {uv.z, uv.y, uv.x, uv.w};
    }
    m_quads.Add(bounds, uv, bottomColor, topColor);
}

void LabelPainter::Paint(const TextLayout::Line& line, Vec2 at, float stroke, const Shade& shade)
{
    for (size_t i = line.begin; i < line.end; ++i) PaintGlyph(m_layout.Glyphs()[i], at, stroke, shade);
    // Must follow the glyphs: PaintRules selects no texture itself, and every atlas page has the
    // white square in the same corner.
    PaintRules(line, at, stroke, shade);
}

void LabelPainter::PaintGlyph(const TextLayout::Glyph& glyph, Vec2 at, float stroke, const Shade& shade)
{
    Vec2 pixel = (at + glyph.place) * m_pixelsPerUnit;
    GlyphLook look{.glyph = glyph.index, .isBold = glyph.font.needsBold, .isSlanted = glyph.font.needsSlant};
    // In 64ths of a pixel, as is the stroke, and at least one pixel.
    look.size = static_cast<uint32_t>(std::max(m_em * m_pixelsPerUnit * 64.0f, 64.0f));
    look.stroke = static_cast<uint16_t>(stroke * m_pixelsPerUnit * 64.0f);
    // Small letters stand at quarters of a pixel, or their distances would look uneven.
    constexpr uint32_t smallSize = 40 * 64;
    float x = look.size < smallSize ? std::round(pixel.x * 4.0f) / 4.0f : std::round(pixel.x);
    // The fraction becomes 0 to 3: x = 10.3 is rounded to 10.25, which gives shift 1, counted from
    // pixel 10.
    look.shift = static_cast<uint8_t>((x - std::floor(x)) * 4.0f);

    const GlyphSpot& spot = GlyphAtlas::Find(*glyph.font.face, look);
    if (!spot.texture) return;
    Vec2 low = Vec2(std::floor(x), std::round(pixel.y)) + spot.low;
    Vec4 bounds = Vec4(low, low + spot.size) / m_pixelsPerUnit;
    const TextStyle& style = m_layout.Text().styles[glyph.style];
    auto colorAt = [&](float y) { return shade(style, (y - at.y) / (m_em * Fonts::CapitalEms)); };
    m_quads.Use(*spot.texture);
    Add(bounds, spot.uv, colorAt(bounds.y), colorAt(bounds.w));
}

/// Draws the lines under and through the letters. Each line ends where the text's style changes.
void LabelPainter::PaintRules(const TextLayout::Line& line, Vec2 at, float stroke, const Shade& shade)
{
    auto rule = [&](const TextStyle& style, float begin, float end, float height) {
        // Neighbouring rules round the same x, so they meet without a gap.
        auto onPixel = [&](float units) { return std::round(units * m_pixelsPerUnit) / m_pixelsPerUnit; };
        float thickness = std::max(onPixel(m_em * 0.07f), 1.0f / m_pixelsPerUnit);
        float low = onPixel(at.y + height * m_em);
        Vec4 bounds(onPixel(at.x + begin) - stroke, low - stroke, onPixel(at.x + end) + stroke,
                    low + thickness + stroke);
        Vec2 white = GlyphAtlas::WhitePoint();
        const uint32_t color = shade(style, 0.0f);
        Add(bounds, Vec4(white, white), color, color);
    };
    const auto& glyphs = m_layout.Glyphs();
    float x = 0.0f;
    for (size_t i = line.begin; i < line.end;) {
        const TextStyle& style = m_layout.Text().styles[glyphs[i].style];
        float begin = x;
        for (uint16_t own = glyphs[i].style; i < line.end && glyphs[i].style == own; ++i) x += glyphs[i].advance;
        if (style.isUnderlined) rule(style, begin, x, -0.16f);
        if (style.isStruck) rule(style, begin, x, 0.24f);
    }
}
