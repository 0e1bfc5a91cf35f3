// Lets a text type itself out, with a breath at the end of each sentence. Real time: a fight may stand still below it.
#pragma once

#include "engine/base/Ref.h"
#include "engine/scene/Routine.h"

#include <string>

class Label;

class TypedText
{
public:
    static constexpr float CHARS_PER_SECOND = 100.0f;

    /// Ends when all of it is there. This must outlive the routine.
    Routine Type(Ref<Label> label, std::string text);
    bool IsTyping() const { return m_isTyping; }
    /// All of it at once.
    void Finish() { m_isTyping = false; }

private:
    bool m_isTyping = false;
};
