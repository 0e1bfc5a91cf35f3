// Shows a text letter by letter, with a pause after each sentence. It runs in real time, so that it works while a fight
// is paused.
#pragma once

#include "engine/base/Ref.h"
#include "engine/scene/Routine.h"

#include <limits>
#include <string>

class Label;

class TypedText
{
public:
    static constexpr float CHARS_PER_SECOND = 100.0f;

    /// Shows the text letter by letter. The routine ends when the whole text is shown, and this object must exist until
    /// then.
    Routine Type(Ref<Label> label, std::string text);
    bool IsTyping() const { return m_isTyping; }
    /// Shows the rest of the text at once.
    void Finish() { m_isTyping = false; }
    /// Forgets the last text, for a screen that opens anew.
    void Forget();
    /// Whether the whole text has been visible for a moment. An earlier press can't mean that the player has read it.
    bool CanBeRead() const;
    /// The unscaled time at which the whole text was visible; infinite while it isn't.
    double WrittenAt() const { return m_writtenAt; }

private:
    static constexpr double never = std::numeric_limits<double>::infinity();

    bool m_isTyping = false;
    double m_writtenAt = never;
};
