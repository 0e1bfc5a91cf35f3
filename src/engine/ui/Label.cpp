/*
 * Holds the settings of a text widget, lists them as fields and hands new values from the setters
 * to Change. MarkChanged notes that the layout is out of date and, for a label whose box follows
 * its text, that the size is pending; SettleSize takes the second note back.
 */
#include "engine/ui/Label.h"

#include "engine/ui/TextLayout.h"

#include <cmath>

const EnumTable& NamesOf(Overflow)
{
    static const EnumTable table{{"Shrink", 0}, {"Clamp", 1}, {"Grow", 2}, {"GrowHeight", 3}};
    return table;
}
const EnumTable& NamesOf(TextAlign)
{
    static const EnumTable table{{"Automatic", 0}, {"Left", 1}, {"Center", 2}, {"Right", 3}};
    return table;
}
const EnumTable& NamesOf(TextEffect)
{
    static const EnumTable table{{"None", 0}, {"Shadow", 1}, {"Outline", 2}};
    return table;
}

Label::Label() : m_layout(std::make_unique<TextLayout>()) {}
// Defined here, where TextLayout is a complete type, because the unique_ptr needs that to delete
// it.
Label::~Label() = default;

// The layout builder finds fields by these names, so they are also the attributes of layout files:
// renaming one breaks the files that set it.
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
    // State, not settings: the builder refuses to set a skipped field.
    f.Skip("m_layout", m_layout);
    f.Skip("m_isLayoutStale", m_isLayoutStale);
}

void Label::MarkChanged()
{
    Widget::MarkChanged();
    m_isLayoutStale = true;
    // Also clears the note when the label no longer grows, since a fixed box has no size to wait
    // for.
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
void Label::SetEffectColor(Color color) { Change(m_effectColor, color); }
void Label::SetEffectDistance(Vec2 distance) { Change(m_effectDistance, distance); }

void Label::SetSize(int width, int height) { Widget::SetSize(width, height); }
void Label::SettleSize() { m_isSizePending = false; }
const TextLayout& Label::Layout() const { return *m_layout; }

// At rest: the fonts.
Vec2 Label::PrintedSize() const
{
    return {static_cast<float>(m_text.size()) * static_cast<float>(m_fontSize) * 0.5f, static_cast<float>(m_fontSize)};
}
int Label::LineCount() const { return m_text.empty() ? 0 : 1; }
float Label::PrintedFontSize() const { return static_cast<float>(m_fontSize); }
std::string Label::LinkAt(Vec3 worldPoint) const { return {}; }
void Label::Fill(WidgetQuads& quads) {}
