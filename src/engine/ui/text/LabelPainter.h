// Turns laid-out lines of text into quads that lie on whole pixels.
#pragma once

#include "engine/ui/text/TextLayout.h"

#include <functional>
#include <optional>

class WidgetQuads;

class LabelPainter
{
public:
    /// A style's colour at a height: 0 on the baseline, 1 at the top of capitals.
    using Shade = std::function<uint32_t(const TextStyle& style, float height)>;

    LabelPainter(WidgetQuads& quads, const TextLayout& layout);
    /// For a mirrored label: moves every letter to the other side of `middle`, unmirrored, so that it can be read.
    void TurnAbout(float middle);
    /// Adds the letters of a line, widened by `stroke` units on all sides. The left end of the line's baseline lies at
    /// `at`.
    void Paint(const TextLayout::Line& line, Vec2 at, float stroke, const Shade& shade);

private:
    void Add(Vec4 bounds, Vec4 uv, uint32_t bottomColor, uint32_t topColor);
    void PaintGlyph(const TextLayout::Glyph& glyph, Vec2 at, float stroke, const Shade& shade);
    void PaintRules(const TextLayout::Line& line, Vec2 at, float stroke, const Shade& shade);

    WidgetQuads& m_quads;
    const TextLayout& m_layout;
    float m_pixelsPerUnit;
    float m_em; // font size in units
    std::optional<float> m_turnedAbout;
};
