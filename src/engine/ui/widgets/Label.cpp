/*
 * Turns text into placed lines of glyphs, paints them and finds the link at a point. Setters only
 * store values; Layout shapes the letters and arranges the lines when a result is needed, and
 * keeps both until a flag marks them stale. Whatever depends on the text's size, such as
 * PrintedSize, Fill or SettleSize, goes through Layout. Fill and LinkAt share TextTop and
 * LineLeft, so a link is found where its letters are drawn.
 */
#include "engine/ui/widgets/Label.h"

#include "engine/ui/UiMirror.h"
#include "engine/ui/text/Fonts.h"
#include "engine/ui/text/LabelPainter.h"
#include "engine/ui/text/TextLayout.h"

#include <algorithm>
#include <cmath>

/// Where lines stand that are shorter than their label: 0 at its left, 1 at its right.
static float PlaceOfLines(TextAlign align, Pivot pivot)
{
    if (align == TextAlign::Automatic) return PivotOffset(pivot).x;
    // Left, Center and Right have the values 1, 2 and 3, which give 0, 0.5 and 1. The order of
    // TextAlign must therefore stay.
    return static_cast<float>(static_cast<int>(align) - 1) * 0.5f;
}

// The header only declares TextLayout, so the constructor and destructor stand here, where the
// type is complete and unique_ptr can delete it.
Label::Label() : m_layout(std::make_unique<TextLayout>()) {}
Label::~Label() = default;

void Label::Describe(Fields& f)
{
    Widget::Describe(f);
    f("text", m_text);
    f("usesMarkup", m_usesMarkup);
    f("fontSize", m_fontSize);
    f("fontName", m_fontName);
    f("align", m_align);
    f("overflow", m_overflow);
    f("maxLines", m_maxLines);
    f("spacing", m_spacing);
    f("effect", m_effect);
    f("effectColor", m_effectColor);
    f("effectDistance", m_effectDistance);
    SKIPPED(f, m_largestPrinted, m_layout, m_isTextStale, m_isLayoutStale);
}

void Label::MarkChanged()
{
    Widget::MarkChanged();
    m_isTextStale = m_isLayoutStale = true;
    // Only the two growing modes take their size from the text, so only they have to wait for
    // SettleSize.
    m_isSizePending = m_overflow == Overflow::Grow || m_overflow == Overflow::GrowHeight;
}

void Label::SetText(std::string_view text) { Change(m_text, text); }
void Label::SetMarkup(bool isUsed) { Change(m_usesMarkup, isUsed); }
void Label::SetFontSize(int size) { Change(m_fontSize, size); }
void Label::SetFontName(std::string name) { Change(m_fontName, name); }
void Label::SetAlign(TextAlign align) { Change(m_align, align); }
void Label::SetOverflow(Overflow overflow) { Change(m_overflow, overflow); }
void Label::SetMaxLines(int lines) { Change(m_maxLines, lines); }
void Label::SetSpacing(Vec2 spacing) { Change(m_spacing, spacing); }
void Label::SetEffect(TextEffect effect) { Change(m_effect, effect); }
void Label::SetEffectDistance(Vec2 distance) { Change(m_effectDistance, distance); }

void Label::SetSize(int width, int height)
{
    // A new size doesn't change the letters. So if they were shaped already, they stay valid.
    bool isTextStale = m_isTextStale;
    Widget::SetSize(width, height);
    // m_isLayoutStale is not restored, because the room for the lines did change.
    m_isTextStale = isTextStale;
}

void Label::SettleSize()
{
    // The small subtraction keeps rounding errors from adding a unit: 120.004 becomes 120, while
    // 120.3 still becomes 121.
    Vec2 printed = glm::ceil(Layout().PrintedSize() - 0.01f);
    Widget::SetSize(m_overflow == Overflow::Grow ? ToInt(printed.x) : m_width, ToInt(printed.y));
    // The layout was computed just above, before the resize, and is kept. Clearing the flags after
    // SetSize keeps the label's own resize from asking for the same work again.
    m_isSizePending = m_isTextStale = m_isLayoutStale = false;
}

const TextLayout& Label::Layout() const
{
    // Shaping depends on the text, its markup, the font and whether there is just one line. Size
    // and spacing matter only to Arrange, which must follow every new shaping.
    if (m_isTextStale) m_layout->SetText(m_text, m_usesMarkup, m_fontName, m_maxLines == 1);
    auto fontSize = static_cast<float>(std::max(m_fontSize, 1));
    // With a font size of 32 and a limit of 24, the text is arranged at 24; a limit of 40 changes
    // nothing.
    if (m_largestPrinted > 0.0f) fontSize = std::min(fontSize, m_largestPrinted);
    const bool isCentred = PlaceOfLines(m_align, m_pivot) == 0.5f;
    if (m_isTextStale || m_isLayoutStale)
        m_layout->Arrange({m_overflow, Vec2(m_width, m_height), fontSize, m_spacing, m_maxLines, isCentred});
    m_isTextStale = m_isLayoutStale = false;
    return *m_layout;
}

Vec2 Label::PrintedSize() const { return Layout().PrintedSize(); }
int Label::LineCount() const { return static_cast<int>(Layout().Lines().size()); }
float Label::PrintedFontSize() const { return Layout().FontSize(); }

// --- Where the lines stand

/// The y position of the first line's top. It depends on whether the pivot is at the label's top, middle or bottom.
float Label::TextTop() const
{
    Vec4 bounds = LocalBounds();
    float room = bounds.w - bounds.y - Layout().PrintedSize().y;
    // In a label from -50 to 50 with text 40 high, room is 60. A pivot in the middle puts the top
    // at 50 - 60 * 0.5 = 20. Text higher than the label makes room negative, so it sticks out on
    // the sides away from the pivot.
    return bounds.w - room * (1.0f - PivotOffset(m_pivot).y);
}

/// Returns the x position of a line's left end. If right-to-left text is aligned to the left, its longest line touches
/// the left edge, but all lines share their right end, where reading begins.
float Label::LineLeft(float lineWidth) const
{
    Vec4 bounds = LocalBounds();
    float part = PlaceOfLines(m_align, m_pivot);
    // The result is a position before Fill turns the text about the label's middle, so the sides
    // are swapped here in advance.
    if (UiMirror::Turns(Object())) part = 1.0f - part;
    if (part == 0.0f && Layout().IsRightToLeft()) return bounds.x + Layout().PrintedSize().x - lineWidth;
    return glm::mix(bounds.x, bounds.z - lineWidth, part);
}

std::string Label::LinkAt(Vec3 worldPoint) const
{
    const TextLayout& layout = Layout();
    Vec2 point(Object().ToLocal(worldPoint));
    // Fill turns the drawn text about the middle, so the point is turned the same way before it is
    // compared with glyph positions.
    if (const Vec4 bounds = LocalBounds(); UiMirror::Turns(Object())) point.x = bounds.x + bounds.z - point.x;
    float down = TextTop() - point.y;
    // A point above the text must leave here, as a negative value can't be converted to an index.
    // The second test prevents a division by zero.
    if (down < 0.0f || layout.LineStep() <= 0.0f) return {};
    auto index = static_cast<size_t>(down / layout.LineStep());
    if (index >= layout.Lines().size()) return {};
    const TextLayout::Line& line = layout.Lines()[index];
    float x = LineLeft(line.width);
    // Glyph widths are added up from the line's left end. Each glyph owns its left edge but not
    // its right one, so no point belongs to two neighbours. A negative link means that the glyph
    // has none.
    for (size_t i = line.begin; i < line.end; ++i) {
        float next = x + layout.Glyphs()[i].advance;
        int link = layout.Text().styles[layout.Glyphs()[i].style].link;
        if (point.x >= x && point.x < next && link >= 0) return layout.Text().links[static_cast<size_t>(link)];
        x = next;
    }
    return {};
}

void Label::Fill(WidgetQuads& quads)
{
    const TextLayout& layout = Layout();
    if (layout.Glyphs().empty()) return;
    LabelPainter painter(quads, layout);
    if (const Vec4 bounds = LocalBounds(); UiMirror::Turns(Object())) painter.TurnAbout((bounds.x + bounds.z) / 2.0f);
    auto paint = [&](Vec2 shift, float stroke, const LabelPainter::Shade& shade) {
        // The font size is the height of a whole line, so only the share above the baseline is
        // subtracted from the top.
        float baseline = TextTop() - layout.FontSize() * (Fonts::AscentEms / Fonts::LineEms);
        for (const TextLayout::Line& line : layout.Lines()) {
            painter.Paint(line, Vec2(LineLeft(line.width), baseline) + shift, stroke, shade);
            baseline -= layout.LineStep();
        }
    };
    // Shadows and outlines come first, so that no letter's outline covers its neighbour.
    auto effectShade = [this](const TextStyle& style, float) {
        // Half-transparent markup colours fade their shadow too: an effect alpha of 0.5 and a
        // letter alpha of 0.5 give 0.25.
        return m_effectColor.WithAlpha(m_effectColor.a * (style.hasColor ? style.color.a : 1.0f)).Packed();
    };
    // The effect shrinks with the letters. A distance of (2, -2) at size 32 becomes (1, -1) when
    // the text is printed at 16.
    Vec2 distance = m_effectDistance * (layout.FontSize() / static_cast<float>(std::max(m_fontSize, 1)));
    if (m_effect == TextEffect::Shadow) paint(distance, 0.0f, effectShade);
    if (m_effect == TextEffect::Outline)
        paint(Vec2(0.0f), std::max(std::abs(distance.x), std::abs(distance.y)), effectShade);
    paint(Vec2(0.0f), 0.0f, [this](const TextStyle& style, float height) {
        return ShadeAt(style.hasColor ? style.color : m_color.WithAlpha(1.0f), height).Packed();
    });
}
