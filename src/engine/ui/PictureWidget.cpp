/*
 * Draws a piece of a texture onto a widget's rectangle, stretched, cut into nine slices, tiled, or
 * partly uncovered as a bar or a fan. Fill is the way in: it sets texture, blend and grey on the
 * quads and passes a PicturePainter to the function that suits the type. Those functions work in
 * fractions of rectangle and picture, which the painter turns into positions, texture coordinates
 * and colours. They divide by sizes without testing them, so Fill has to sort out empty bounds and
 * pictures without size first.
 */
#include "engine/ui/PictureWidget.h"

#include "engine/render/Material.h"
#include "engine/ui/PicturePart.h"

#include <algorithm>
#include <cmath>
#include <utility>

const EnumTable& NamesOf(PictureType)
{
    static const EnumTable table{{"Simple", 0}, {"Sliced", 1}, {"Tiled", 2}, {"Filled", 3}};
    return table;
}
const EnumTable& NamesOf(FillDirection)
{
    // The order of the directions carries meaning: Fill uses the first two as axis numbers 0 and
    // 1, and PaintRadial picks its dial by the distance from Radial90.
    static const EnumTable table{
        {"Horizontal", 0}, {"Vertical", 1}, {"Radial90", 2}, {"Radial180", 3}, {"Radial360", 4}};
    return table;
}
const EnumTable& NamesOf(Flip)
{
    static const EnumTable table{{"None", 0}, {"Horizontally", 1}, {"Vertically", 2}, {"Both", 3}};
    return table;
}

void PictureWidget::Describe(Fields& f)
{
    Widget::Describe(f);
    f("type", m_type);
    f("fillAmount", m_fillAmount);
    f("fillDirection", m_fillDirection);
    f("isFillInverted", m_isFillInverted);
    f("flip", m_flip);
    f("isGrey", m_isGrey);
    f("isAdditive", m_isAdditive);
    f("drawRegion", m_drawRegion);
    f("material", m_material);
}

void PictureWidget::SetType(PictureType type) { Change(m_type, type); }
void PictureWidget::SetFillAmount(float amount) { Change(m_fillAmount, std::clamp(amount, 0.0f, 1.0f)); }
void PictureWidget::SetFillDirection(FillDirection direction) { Change(m_fillDirection, direction); }
void PictureWidget::SetFillInverted(bool isInverted) { Change(m_isFillInverted, isInverted); }
void PictureWidget::SetFlip(Flip flip) { Change(m_flip, flip); }
void PictureWidget::SetGrey(bool isGrey) { Change(m_isGrey, isGrey); }
void PictureWidget::SetAdditive(bool isAdditive) { Change(m_isAdditive, isAdditive); }
void PictureWidget::SetMaterial(std::shared_ptr<Material> material) { Change(m_material, std::move(material)); }
void PictureWidget::SetDrawRegion(Vec4 region) { Change(m_drawRegion, region); }

Vec2 PictureWidget::NaturalSize() const
{
    const PicturePart* part = Part();
    return part ? part->Size() : Vec2(0.0f);
}

void PictureWidget::MakeNaturalSize()
{
    // Rounded before the test: a picture 0.4 wide becomes 0 and leaves the widget's size as it
    // was, as a missing one does.
    Vec2 size = glm::round(NaturalSize());
    if (size.x > 0.0f && size.y > 0.0f) SetSize(ToInt(size.x), ToInt(size.y));
}

// The draw region is in fractions of the local bounds: with x from 0 to 200, a region from 0.25 to
// 0.75 gives 50 to 150.
Vec4 PictureWidget::DrawnBounds() const
{
    Vec4 whole = LocalBounds();
    auto across = [&](float part) { return glm::mix(whole.x, whole.z, part); };
    auto up = [&](float part) { return glm::mix(whole.y, whole.w, part); };
    return {across(m_drawRegion.x), up(m_drawRegion.y), across(m_drawRegion.z), up(m_drawRegion.w)};
}

namespace {

/// Lays parts of a picture over parts of a rectangle. Both are given as fractions, 0,0 being the lower left corner.
class PicturePainter
{
public:
    PicturePainter(WidgetQuads& quads, Vec4 bounds, const PicturePart& part, Flip flip, uint32_t bottomColor,
                   uint32_t topColor)
        : m_quads(quads), m_bounds(bounds), m_colors{bottomColor, topColor}
    {
        if (part.texture) {
            Vec2 size(part.texture->Width(), part.texture->Height());
            m_uv = part.rect / Vec4(size, size);
        }
        // A flip swaps texture edges and leaves positions alone, so a fill still grows from the
        // same side of the widget.
        if (flip == Flip::Horizontally || flip == Flip::Both) std::swap(m_uv.x, m_uv.z);
        if (flip == Flip::Vertically || flip == Flip::Both) std::swap(m_uv.y, m_uv.w);
    }

    void Add(Vec2 low, Vec2 high, Vec2 uvLow, Vec2 uvHigh)
    {
        if (low.x >= high.x || low.y >= high.y) return;
        m_quads.Add(Vec4(Place(low), Place(high)), Vec4(Uv(uvLow), Uv(uvHigh)), ColorAt(low.y), ColorAt(high.y));
    }
    /// With the picture lying over the whole rectangle.
    void Add(Vec2 low, Vec2 high) { Add(low, high, low, high); }
    // Unlike Add, this lets through corners that coincide; PaintRadial needs that to draw a lone
    // triangle.
    void AddCorners(Vec2 a, Vec2 b, Vec2 c, Vec2 d)
    {
        m_quads.Add({Place(a), Place(b), Place(c), Place(d)}, {Uv(a), Uv(b), Uv(c), Uv(d)},
                    {ColorAt(a.y), ColorAt(b.y), ColorAt(c.y), ColorAt(d.y)});
    }
    Vec2 Size() const { return {m_bounds.z - m_bounds.x, m_bounds.w - m_bounds.y}; }

private:
    Vec2 Place(Vec2 at) const { return Vec2(m_bounds) + Size() * at; }
    Vec2 Uv(Vec2 at) const { return {glm::mix(m_uv.x, m_uv.z, at.x), glm::mix(m_uv.y, m_uv.w, at.y)}; }
    uint32_t ColorAt(float y) const
    {
        if (m_colors[0] == m_colors[1]) return m_colors[0];
        uint32_t mixed = 0;
        for (int shift = 0; shift < 32; shift += 8) {
            // Channels are mixed one by one so that none spills into its neighbour. The added 0.5
            // rounds: 100 and 201 at half height make 150.5, stored as 151.
            auto channel = [&](int i) { return static_cast<float>(m_colors[i] >> shift & 0xFF); };
            mixed |= static_cast<uint32_t>(glm::mix(channel(0), channel(1), y) + 0.5f) << shift;
        }
        return mixed;
    }

    WidgetQuads& m_quads;
    Vec4 m_bounds;
    Vec4 m_uv{0.0f};
    uint32_t m_colors[2];
};

void PaintSliced(PicturePainter& painter, const PicturePart& part)
{
    // The rect's y is the lower edge, counted from the top of the texture, and so larger than w.
    Vec2 pixels(part.rect.z - part.rect.x, part.rect.y - part.rect.w);
    Vec2 low(part.border), high(part.border.z, part.border.w);
    // A widget smaller than its corners makes them smaller.
    Vec2 corners = (low + high) / part.pixelsPerUnit;
    // Each axis shrinks on its own. Borders of 20 and 20 pixels at 1 pixel per unit on a widget 30
    // wide give 0.75: corners of 15 each, and a middle column without width, which Add drops. The
    // 1e-3 avoids a division by zero when there are no borders.
    Vec2 shrink = glm::min(Vec2(1.0f), painter.Size() / glm::max(corners, Vec2(1e-3f))) / part.pixelsPerUnit;
    Vec2 at[4] = {Vec2(0.0f), low * shrink / painter.Size(), 1.0f - high * shrink / painter.Size(), Vec2(1.0f)};
    Vec2 uv[4] = {Vec2(0.0f), low / pixels, 1.0f - high / pixels, Vec2(1.0f)};
    for (int y = 0; y < 3; ++y)
        for (int x = 0; x < 3; ++x)
            painter.Add({at[x].x, at[y].y}, {at[x + 1].x, at[y + 1].y}, {uv[x].x, uv[y].y}, {uv[x + 1].x, uv[y + 1].y});
}

void PaintTiled(PicturePainter& painter, const PicturePart& part)
{
    constexpr float most = 10000.0f; // a tile of next to no size is stretched
    Vec2 count = painter.Size() / part.Size();
    if (!(count.x * count.y < most)) return painter.Add(Vec2(0.0f), Vec2(1.0f));
    for (float y = 0.0f; y < count.y; ++y)
        for (float x = 0.0f; x < count.x; ++x) {
            // With 2.5 tiles across, the third shows the first half of the picture, from 0.8 to 1
            // of the width: cut off, not squeezed.
            Vec2 low(x, y), shown = glm::min(Vec2(1.0f), count - low);
            painter.Add(low / count, (low + shown) / count, Vec2(0.0f), shown);
        }
}

void PaintLinear(PicturePainter& painter, int axis, float amount, bool isInverted)
{
    Vec2 low(0.0f), high(1.0f);
    if (isInverted)
        low[axis] = 1.0f - amount;
    else
        high[axis] = amount;
    painter.Add(low, high);
}

/// A fan about a pivot: from where the hand starts, over the corners that it passes, to where it stands.
void PaintRadial(PicturePainter& painter, FillDirection direction, float amount, bool isInverted)
{
    struct Dial
    {
        Vec2 pivot;
        float start, turn; // degrees, clockwise from the top
    };
    // In the order of the radial directions: a quarter turn about the lower left corner, a half
    // turn from left to right about the middle of the bottom, a full turn about the centre.
    static constexpr Dial dials[] = {
        {{0.0f, 0.0f}, 0.0f, 90.0f}, {{0.5f, 0.0f}, -90.0f, 180.0f}, {{0.5f, 0.5f}, 0.0f, 360.0f}};
    Dial dial = dials[static_cast<int>(direction) - static_cast<int>(FillDirection::Radial90)];
    // Inverted keeps the end of the turn instead of its beginning: 0.25 of a full turn runs from
    // 270 to 360 degrees.
    float first = isInverted ? dial.turn * (1.0f - amount) : 0.0f;
    float last = isInverted ? dial.turn : dial.turn * amount;
    Vec2 size = painter.Size();

    auto edgeAt = [&](float degrees) {
        float angle = Radians(dial.start + degrees);
        Vec2 way = Vec2(std::sin(angle), std::cos(angle)) / size;
        float reach = INFINITY;
        for (int axis = 0; axis < 2; ++axis) {
            // A hand parallel to these sides doesn't meet them. Without the threshold, a cosine
            // rounded to just below 0 at the start of the half turn would give a reach of 0 and
            // put the edge on the pivot.
            if (std::abs(way[axis]) * size[axis] < 1e-5f) continue;
            reach = std::min(reach, ((way[axis] > 0.0f ? 1.0f : 0.0f) - dial.pivot[axis]) / way[axis]);
        }
        return glm::clamp(dial.pivot + way * reach, Vec2(0.0f), Vec2(1.0f));
    };
    std::pair<float, Vec2> corners[4] = {{0, {0, 0}}, {0, {0, 1}}, {0, {1, 1}}, {0, {1, 0}}};
    for (auto& [degrees, corner] : corners) {
        Vec2 way = (corner - dial.pivot) * size;
        // Counted from the dial's start and brought into 0 to 360: in a half turn, a corner at -45
        // from the top lies at 45.
        degrees = std::fmod(Degrees(std::atan2(way.x, way.y)) - dial.start + 720.0f, 360.0f);
    }
    std::sort(std::begin(corners), std::end(corners), [](auto& a, auto& b) { return a.first < b.first; });

    Vec2 edge[6] = {edgeAt(first)};
    int count = 1;
    for (const auto& [degrees, corner] : corners)
        if (degrees > first && degrees < last && corner != dial.pivot) edge[count++] = corner;
    edge[count++] = edgeAt(last);
    // Each quad spans up to two steps of the edge. Half of a full turn on a square has the points
    // top, upper right, lower right, bottom: one full quad, then one whose repeated last point
    // makes it a triangle.
    for (int i = 0; i + 1 < count; i += 2)
        painter.AddCorners(dial.pivot, edge[std::min(i + 2, count - 1)], edge[i + 1], edge[i]);
}

}

void PictureWidget::Fill(WidgetQuads& quads)
{
    const PicturePart* part = Part();
    Vec4 bounds = DrawnBounds();
    if (!part || bounds.x >= bounds.z || bounds.y >= bounds.w) return;
    bool isGrey = m_isGrey || (m_material && m_material->GetFloat("greyness") > 0.0f);
    quads.Use(part->texture, m_isAdditive ? CanvasBlend::Additive : CanvasBlend::Normal, isGrey);
    Color color = m_color.WithAlpha(1.0f) * (m_material ? m_material->color : Color());
    auto shadeAt = [&](float height) { return WidgetQuads::Pack(ShadeAt(color, height)); };
    PicturePainter painter(quads, bounds, *part, m_flip, shadeAt(0.0f), shadeAt(1.0f));
    // Slicing and tiling divide by the picture's measures; a picture without size falls through to
    // the plain stretched quad.
    bool hasPixels = part->Size().x > 0.0f && part->Size().y > 0.0f;
    if (m_type == PictureType::Sliced && hasPixels)
        PaintSliced(painter, *part);
    else if (m_type == PictureType::Tiled && hasPixels)
        PaintTiled(painter, *part);
    else if (m_type != PictureType::Filled || m_fillAmount >= 1.0f)
        painter.Add(Vec2(0.0f), Vec2(1.0f));
    else if (m_fillAmount <= 0.0f)
        return;
    else if (m_fillDirection <= FillDirection::Vertical)
        PaintLinear(painter, static_cast<int>(m_fillDirection), m_fillAmount, m_isFillInverted);
    else
        PaintRadial(painter, m_fillDirection, m_fillAmount, m_isFillInverted);
}
