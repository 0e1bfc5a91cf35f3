#include "engine/ui/drawing/PicturePainter.h"

#include "engine/ui/drawing/PicturePart.h"

#include <algorithm>
#include <cmath>
#include <utility>

PicturePainter::PicturePainter(WidgetQuads& quads, Vec4 bounds, const PicturePart& part, Flip flip)
    : m_quads(quads), m_part(part), m_bounds(bounds), m_size(bounds.z - bounds.x, bounds.w - bounds.y)
{
    if (part.texture) {
        Vec2 size(part.texture->Width(), part.texture->Height());
        m_uv = part.rect / Vec4(size, size);
    }
    if (flip == Flip::Horizontally || flip == Flip::Both) std::swap(m_uv.x, m_uv.z);
    if (flip == Flip::Vertically || flip == Flip::Both) std::swap(m_uv.y, m_uv.w);
}

void PicturePainter::SetColors(Color bottom, Color top)
{
    m_bottom = bottom;
    m_top = top;
}

uint32_t PicturePainter::ColorAt(float height) const
{
    return (m_bottom == m_top ? m_top : Color::Blend(m_bottom, m_top, height)).Packed();
}

void PicturePainter::Add(Vec2 low, Vec2 high, Vec2 partLow, Vec2 partHigh)
{
    if (low.x >= high.x || low.y >= high.y) return;
    m_quads.Add(Vec4(Place(low), Place(high)), Vec4(Uv(partLow), Uv(partHigh)), ColorAt(low.y), ColorAt(high.y));
}

void PicturePainter::AddCorners(Vec2 a, Vec2 b, Vec2 c, Vec2 d)
{
    m_quads.Add({Place(a), Place(b), Place(c), Place(d)}, {Uv(a), Uv(b), Uv(c), Uv(d)},
                {ColorAt(a.y), ColorAt(b.y), ColorAt(c.y), ColorAt(d.y)});
}

void PicturePainter::PaintSliced()
{
    Vec2 pixels = m_part.Size() * m_part.pixelsPerUnit;
    if (pixels.x <= 0.0f || pixels.y <= 0.0f) return PaintWhole();
    Vec2 low(m_part.border), high(m_part.border.z, m_part.border.w);
    for (int axis = 0; axis < 2; ++axis)
        // the picture is drawn flipped, and its borders change sides
        if (m_uv[axis] > m_uv[axis + 2]) std::swap(low[axis], high[axis]);
    // If a widget is smaller than the picture's corners, they shrink.
    Vec2 corners = (low + high) / m_part.pixelsPerUnit;
    Vec2 scale = glm::min(Vec2(1.0f), m_size / glm::max(corners, Vec2(1e-3f))) / m_part.pixelsPerUnit / m_size;
    Vec2 at[4] = {Vec2(0.0f), low * scale, 1.0f - high * scale, Vec2(1.0f)};
    Vec2 part[4] = {Vec2(0.0f), low / pixels, 1.0f - high / pixels, Vec2(1.0f)};
    for (int y = 0; y < 3; ++y)
        for (int x = 0; x < 3; ++x)
            if (!m_part.isHollow || x != 1 || y != 1)
                Add({at[x].x, at[y].y}, {at[x + 1].x, at[y + 1].y}, {part[x].x, part[y].y},
                    {part[x + 1].x, part[y + 1].y});
}

void PicturePainter::PaintTiled()
{
    // most tiles: more of them could hardly be seen, so the picture is stretched instead
    constexpr float most = 10000.0f;
    Vec2 count = m_size / m_part.Size();
    if (!(count.x * count.y < most)) return PaintWhole();
    for (float y = 0.0f; y < count.y; ++y)
        for (float x = 0.0f; x < count.x; ++x) {
            Vec2 low(x, y), shown = glm::min(Vec2(1.0f), count - low);
            Add(low / count, (low + shown) / count, Vec2(0.0f), shown);
        }
}

void PicturePainter::PaintFilled(FillDirection direction, float amount, bool isInverted)
{
    if (amount <= 0.0f) return;
    if (amount >= 1.0f) return PaintWhole();
    if (direction > FillDirection::Vertical) return PaintRadial(direction, amount, isInverted);
    int axis = direction == FillDirection::Horizontal ? 0 : 1;
    Vec2 low(0.0f), high(1.0f);
    if (isInverted)
        low[axis] = 1.0f - amount;
    else
        high[axis] = amount;
    Add(low, high);
}

namespace {

/// The hand of a clock that uncovers the picture as it turns.
struct Dial
{
    Vec2 pivot;
    float start, turn; // degrees clockwise: where the clock's hand starts, from the top, and how far it turns

    /// Returns where the clock's hand meets the picture's edge after it has turned by `degrees`.
    Vec2 EdgeAt(float degrees, Vec2 size) const
    {
        float angle = Radians(start + degrees), reach = INFINITY;
        Vec2 way(std::sin(angle), std::cos(angle));
        for (int axis = 0; axis < 2; ++axis) {
            if (std::abs(way[axis]) < 1e-5f) continue;
            float room = (way[axis] > 0.0f ? 1.0f - pivot[axis] : -pivot[axis]) * size[axis];
            reach = std::min(reach, room / way[axis]);
        }
        return glm::clamp(pivot + way * reach / size, Vec2(0.0f), Vec2(1.0f));
    }
    float DegreesTo(Vec2 corner, Vec2 size) const
    {
        Vec2 way = (corner - pivot) * size;
        return std::fmod(Degrees(std::atan2(way.x, way.y)) - start + 720.0f, 360.0f);
    }
};

Dial DialFor(FillDirection direction)
{
    if (direction == FillDirection::Radial90) return {{0.0f, 0.0f}, 0.0f, 90.0f};
    if (direction == FillDirection::Radial180) return {{0.5f, 0.0f}, -90.0f, 180.0f};
    return {{0.5f, 0.5f}, 0.0f, 360.0f};
}

}

/// Draws a part of the picture that is bounded like the area which a clock's hand passes over: a fan of triangles from
/// the hand's first position, over the picture's corners that it passes, to its last position. `amount` is the part of
/// the hand's way, from 0 to 1. With `isInverted`, the end of the way is drawn instead of its beginning.
void PicturePainter::PaintRadial(FillDirection direction, float amount, bool isInverted)
{
    Dial dial = DialFor(direction);
    float first = isInverted ? dial.turn * (1.0f - amount) : 0.0f;
    float last = isInverted ? dial.turn : dial.turn * amount;

    std::pair<float, Vec2> corners[4] = {{0, {0, 0}}, {0, {0, 1}}, {0, {1, 1}}, {0, {1, 0}}};
    for (auto& [degrees, corner] : corners) degrees = dial.DegreesTo(corner, m_size);
    std::sort(std::begin(corners), std::end(corners), [](auto& a, auto& b) { return a.first < b.first; });

    Vec2 edge[6] = {dial.EdgeAt(first, m_size)};
    int count = 1;
    for (const auto& [degrees, corner] : corners)
        if (degrees > first && degrees < last && corner != dial.pivot) edge[count++] = corner;
    edge[count++] = dial.EdgeAt(last, m_size);
    for (int i = 0; i + 1 < count; i += 2)
        AddCorners(dial.pivot, edge[std::min(i + 2, count - 1)], edge[i + 1], edge[i]);
}
