/*
 * Draws the picture that a derived class supplies through Part. Fill finds the rectangle to draw
 * into, selects texture, blending and effect, and hands the rest to a PicturePainter, which paints
 * according to the type. The setters only store values for the next Fill. Part may return null,
 * and the code here then draws nothing and reports a size of 0.
 */
#include "engine/ui/widgets/PictureWidget.h"

#include "engine/render/models/Material.h"
#include "engine/ui/UiMirror.h"
#include "engine/ui/drawing/PicturePainter.h"
#include "engine/ui/drawing/PicturePart.h"
#include "engine/ui/drawing/SpriteAtlas.h"

#include <algorithm>
#include <utility>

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
// Sets how much of the picture is visible, from 0 to 1. At rest: clips that fill a picture; so far, they can only move
// joints.
void PictureWidget::SetFillAmount(float amount) { Change(m_fillAmount, std::clamp(amount, 0.0f, 1.0f)); }
void PictureWidget::SetFillDirection(FillDirection direction) { Change(m_fillDirection, direction); }
void PictureWidget::SetFillInverted(bool isInverted) { Change(m_isFillInverted, isInverted); }
void PictureWidget::SetFlip(Flip flip) { Change(m_flip, flip); }
void PictureWidget::SetGrey(bool isGrey) { Change(m_isGrey, isGrey); }
void PictureWidget::SetMaterial(std::shared_ptr<Material> material) { Change(m_material, std::move(material)); }
void PictureWidget::SetDrawRegion(Vec4 region) { Change(m_drawRegion, region); }

Vec2 PictureWidget::NaturalSize() const
{
    const PicturePart* part = Part();
    // A part marked isStandIn reports no size, so MakeNaturalSize doesn't resize the widget to it.
    return part && !part->isStandIn ? part->Size() : Vec2(0.0f);
}

void PictureWidget::MakeNaturalSize()
{
    Vec2 size = glm::round(NaturalSize());
    // Both sides must be above 0 after rounding; otherwise the widget keeps its size.
    if (size.x > 0.0f && size.y > 0.0f) SetSize(ToInt(size.x), ToInt(size.y));
}

Vec4 PictureWidget::DrawnBounds() const
{
    Vec4 whole = LocalBounds();
    // Fractions are mixed between the edges: in a widget from -50 to 50, a region from 0.25 to
    // 0.75 covers -25 to 25.
    auto across = [&](float part) { return glm::mix(whole.x, whole.z, part); };
    auto up = [&](float part) { return glm::mix(whole.y, whole.w, part); };
    return {across(m_drawRegion.x), up(m_drawRegion.y), across(m_drawRegion.z), up(m_drawRegion.w)};
}

CanvasEffect PictureWidget::Effect() const
{
    const auto has = [this](const char* effect) { return m_material && m_material->GetFloat(effect) > 0.0f; };
    // Only one effect can be active, and grey wins over sheen.
    return m_isGrey || has("greyness") ? CanvasEffect::Grey : has("sheen") ? CanvasEffect::Sheen : CanvasEffect::None;
}

static Flip TurnedBack(Flip flip)
{
    // Flip works as two bits, 1 for across and 2 for up and down. Toggling the first swaps None
    // with Horizontally and Vertically with Both, so the order of the enum must stay.
    const int across = static_cast<int>(Flip::Horizontally);
    return static_cast<Flip>(static_cast<int>(flip) ^ across);
}

void PictureWidget::Fill(WidgetQuads& quads)
{
    const PicturePart* part = Part();
    Vec4 bounds = DrawnBounds();
    // A region that is empty or has swapped edges draws nothing.
    if (!part || bounds.x >= bounds.z || bounds.y >= bounds.w) return;
    quads.Use(part->texture, m_isAdditive ? CanvasBlend::Additive : CanvasBlend::Normal, Effect());
    // The alpha of m_color is replaced by 1, but that of the material still counts.
    Color color = m_color.WithAlpha(1.0f) * (m_material ? m_material->color : Color());
    // On a mirrored screen, the whole layout is mirrored. Plates, bars and arrows stay so; other pictures, and those
    // that fill like a clock, are turned back here, so that they look as usual.
    const bool isClock = m_type == PictureType::Filled && m_fillDirection > FillDirection::Vertical;
    // The comparison above relies on all radial directions standing after Vertical in
    // FillDirection. Sliced, tiled and straight filled pictures never count as pictures here, and
    // neither does a sprite that the atlas calls directed.
    const bool isPicture = (m_type == PictureType::Simple || isClock) && !SpriteAtlas::IsDirected(*part);
    const bool isTurned = isPicture && UiMirror::Turns(Object());
    PicturePainter painter(quads, bounds, *part, isTurned ? TurnedBack(m_flip) : m_flip);
    // The shade is taken at heights 0 and 1 only, so the painter gets two colours for the whole
    // picture.
    painter.SetColors(ShadeAt(color, 0.0f), ShadeAt(color, 1.0f));
    switch (m_type) {
    case PictureType::Simple:
        return painter.PaintWhole();
    case PictureType::Sliced:
        return painter.PaintSliced();
    case PictureType::Tiled:
        return painter.PaintTiled();
    case PictureType::Filled:
        return painter.PaintFilled(m_fillDirection, m_fillAmount, m_isFillInverted);
    }
}
