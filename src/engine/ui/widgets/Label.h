// Text on the screen. Its sizes are known as soon as the text is set, with or without a window.
//
// Markup: [RRGGBB] or [RRGGBBAA] colours until [-]; [b] [i] [u] [s] until [/b] ...; [url=ADDRESS]text[/url]. "[[" is a
// plain bracket, and brackets around anything else stay as they are.
#pragma once

#include "engine/base/NamedEnum.h"
#include "engine/ui/widgets/Widget.h"

class TextLayout;

/// What happens to text that is larger than its label.
NAMED_ENUM(Overflow,
           Shrink,    // the letters become smaller until the text fits
           Clamp,     // what doesn't fit is left out
           Grow,      // the label takes the size of its text
           GrowHeight // the label keeps its width, and its height follows the text
)

NAMED_ENUM(TextAlign,
           Automatic, // the text is aligned by the label's pivot
           Left, Center, Right)

NAMED_ENUM(TextEffect, None, Shadow, Outline)

class Label : public Widget
{
public:
    Label();
    ~Label() override;
    void Describe(Fields& f) override;
    void SetSize(int width, int height) override;

    const std::string& Text() const { return m_text; }
    void SetText(std::string_view text);
    /// Without markup, the text shows exactly as it is: for names and chat lines that players typed.
    bool UsesMarkup() const { return m_usesMarkup; } // for tests
    void SetMarkup(bool isUsed);

    /// Height of a line in units, with accents and tails: a label of this height holds one line. Capitals take about
    /// 62% of it.
    int FontSize() const { return m_fontSize; }
    void SetFontSize(int size);
    /// A family of content/ui/fonts: "text" or "title".
    const std::string& FontName() const { return m_fontName; }
    void SetFontName(std::string name);
    TextAlign Align() const { return m_align; } // At rest: nothing calls this yet
    void SetAlign(TextAlign align);
    Overflow GetOverflow() const { return m_overflow; }
    void SetOverflow(Overflow overflow);
    /// Most lines that the label shows; 0: any number.
    int MaxLines() const { return m_maxLines; } // At rest: nothing calls this yet
    void SetMaxLines(int lines);
    /// Units added between letters and between lines.
    Vec2 Spacing() const { return m_spacing; } // At rest: nothing calls this yet
    void SetSpacing(Vec2 spacing);             // At rest: nothing calls this yet; layouts set the spacing

    TextEffect Effect() const { return m_effect; }
    void SetEffect(TextEffect effect);
    /// The shadow's offset in units. For an outline, the larger of the two values is its width.
    Vec2 EffectDistance() const { return m_effectDistance; } // At rest: nothing calls this yet
    void SetEffectDistance(Vec2 distance);

    /// The size of the visible text, whatever the label's own size.
    Vec2 PrintedSize() const;
    int LineCount() const;
    /// The font size at which the text is drawn: smaller than FontSize if the text had to shrink.
    float PrintedFontSize() const;
    /// Limits the printed font size, so that neighbouring labels look alike. 0: no limit.
    void SetLargestPrinted(float fontSize) { Change(m_largestPrinted, fontSize); }
    /// The address of the link at a point; empty if there is none.
    std::string LinkAt(Vec3 worldPoint) const;

    void MarkChanged() override;
    void Fill(WidgetQuads& quads) override;

protected:
    void SettleSize() override;

private:
    const TextLayout& Layout() const;
    float TextTop() const;
    float LineLeft(float lineWidth) const;

    std::string m_text;
    bool m_usesMarkup = true;
    int m_fontSize = 32;
    std::string m_fontName = "text";
    TextAlign m_align = TextAlign::Automatic;
    Overflow m_overflow = Overflow::Shrink;
    int m_maxLines = 0;
    Vec2 m_spacing{0.0f};
    TextEffect m_effect = TextEffect::None;
    Color m_effectColor{0.0f, 0.0f, 0.0f, 1.0f};
    Vec2 m_effectDistance{2.0f, -2.0f};
    float m_largestPrinted = 0.0f;
    std::unique_ptr<TextLayout> m_layout;
    mutable bool m_isTextStale = true;   // the letters must be shaped again
    mutable bool m_isLayoutStale = true; // the letters' positions must be computed again
};
