/*
 * Type is a routine that lengthens the label's text frame by frame. Its loops watch m_isTyping, so
 * clearing that flag from outside ends the typing, and the whole text is then set at once.
 */
#include "ui/shared/effects/TypedText.h"

#include "engine/scene/Time.h"
#include "engine/ui/pointer/UiPointer.h"
#include "engine/ui/text/Markup.h"
#include "engine/ui/widgets/Label.h"

#include <algorithm>

/// Whether the typing pauses here: at the end of a sentence or of a line.
static bool IsPause(const std::string& text, size_t end)
{
    const char last = text[end - 1];
    // The point in "3.5" makes no pause, because no blank follows it.
    const bool isBeforeSpace = end == text.size() || static_cast<unsigned char>(text[end]) <= ' ';
    return last == '\n' || (isBeforeSpace && std::string_view("!,?.").find(last) != std::string_view::npos);
}

Routine TypedText::Type(Ref<Label> label, std::string text)
{
    constexpr float breath = 0.5f;
    m_isTyping = true;
    m_writtenAt = never;
    for (size_t shown = 0; shown < text.size() && m_isTyping;) {
        bool isPause = false;
        // A frame of 0.05 seconds shows 100 * 0.05 = 5 letters. At least one is shown, however
        // short the frame is.
        for (int letters = std::max(ToInt(CHARS_PER_SECOND * Time::UnscaledDelta()), 1);
             letters > 0 && shown < text.size() && !isPause; --letters) {
            shown = Markup::NextCharacter(text, shown);
            isPause = shown < text.size() && IsPause(text, shown);
        }
        label->SetText(text.substr(0, shown));
        float rest = isPause ? breath : 0.0f;
        // Waits for one frame even without a pause; Finish cuts a pause short.
        do {
            co_await NextFrame();
            rest -= Time::UnscaledDelta();
        } while (rest > 0.0f && m_isTyping);
    }
    m_isTyping = false;
    m_writtenAt = Time::UnscaledNow();
    label->SetText(text);
}

void TypedText::Forget()
{
    m_isTyping = false;
    m_writtenAt = never;
}

bool TypedText::CanBeRead() const
{
    constexpr double toBeSeen = 0.4; // seconds for which the whole text must be visible
    return UiPointer::HasBeenSeen(m_writtenAt, toBeSeen);
}
