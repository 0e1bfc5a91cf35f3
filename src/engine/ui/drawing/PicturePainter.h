// Draws a picture into a rectangle: simple, sliced, tiled or partly filled.
#pragma once

#include "engine/ui/widgets/PictureWidget.h"

class PicturePainter
{
public:
    PicturePainter(WidgetQuads& quads, Vec4 bounds, const PicturePart& part, Flip flip);
    void SetColors(Color bottom, Color top);

    void PaintWhole() { Add(Vec2(0.0f), Vec2(1.0f)); }
    void PaintSliced();
    void PaintTiled();
    void PaintFilled(FillDirection direction, float amount, bool isInverted);

private:
    // Places and parts of the picture are fractions, with 0,0 in the lower left corner.
    void Add(Vec2 low, Vec2 high, Vec2 partLow, Vec2 partHigh);
    void Add(Vec2 low, Vec2 high) { Add(low, high, low, high); }
    void AddCorners(Vec2 a, Vec2 b, Vec2 c, Vec2 d);
    void PaintRadial(FillDirection direction, float amount, bool isInverted);
    Vec2 Place(Vec2 at) const { return Vec2(m_bounds) + m_size * at; }
    Vec2 Uv(Vec2 at) const { return {glm::mix(m_uv.x, m_uv.z, at.x), glm::mix(m_uv.y, m_uv.w, at.y)}; }
    uint32_t ColorAt(float height) const;

    WidgetQuads& m_quads;
    const PicturePart& m_part;
    Vec4 m_bounds;
    Vec2 m_size;
    Vec4 m_uv{0.0f};
    Color m_bottom, m_top;
};
