// The quads of one widget, in its object's space. Successive quads with the same texture form a run. Buffers are
// reused.
#pragma once

#include "engine/base/Color.h"
#include "engine/render/Canvas.h"

class WidgetQuads
{
public:
    struct Run
    {
        std::shared_ptr<Texture> texture; // null: plain colour
        CanvasBlend blend = CanvasBlend::Normal;
        CanvasEffect effect = CanvasEffect::None;
        size_t end = 0; // index behind the run's last vertex
    };

    void Clear();
    /// Quads added from here on use this texture.
    void Use(const std::shared_ptr<Texture>& texture, CanvasBlend blend = CanvasBlend::Normal,
             CanvasEffect effect = CanvasEffect::None);
    /// Adds an upright quad. `bounds` and `uv` are left, bottom, right, top.
    void Add(Vec4 bounds, Vec4 uv, uint32_t bottomColor, uint32_t topColor);
    void Add(Vec4 bounds, Vec4 uv, uint32_t color) { Add(bounds, uv, color, color); }
    /// Adds a quad with any four corners, counter-clockwise.
    void Add(const Vec2 (&corners)[4], const Vec2 (&uvs)[4], const uint32_t (&colors)[4]);

    /// Real pixels per unit where the widget stands. Text is drawn for this size.
    float PixelsPerUnit() const { return m_pixelsPerUnit; }
    /// For widgets such as text, whose quads lie on whole pixels if the widget's origin does. While such a widget
    /// stands still, it is drawn with its origin on a whole pixel. If its scale has changed when it comes to rest, its
    /// quads are made anew.
    void KeepOnPixels() { m_isOnPixels = true; }
    bool WantsPixels() const { return m_isOnPixels && !m_isMoving; }

    /// Where the widget stands in the world.
    const Mat4& Place() const { return m_place; }
    /// The rectangle around everything that was added: left, bottom, right, top.
    Vec4 Bounds() const { return m_bounds; }
    const std::vector<CanvasVertex>& Vertices() const { return m_vertices; }
    const std::vector<Run>& Runs() const { return m_runs; }

private:
    friend class DrawList;
    float m_pixelsPerUnit = 1.0f;
    bool m_isOnPixels = false;
    bool m_isMoving = false;
    Mat4 m_place{0.0f}; // the widget's place in the last frame
    Vec4 m_bounds{0.0f};
    std::vector<CanvasVertex> m_vertices;
    std::vector<Run> m_runs;
};
