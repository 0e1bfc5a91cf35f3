// The large screen above the stage. It shows words in place of its own picture for as long as somebody wants.
#pragma once

#include "engine/base/Color.h"
#include "engine/base/Math.h"
#include "engine/scene/Component.h"

#include <string>

class Label;
class WidgetScreen;

class BigScreen : public Component
{
public:
    Vec2 size{12.0f, 5.0f}; // metres

    /// Large letters before that colour.
    void Show(const std::string& text, Color color, Color background);
    /// Its own picture again, after so many seconds.
    void Clear(float seconds = 0.0f);

    void OnCreated() override;
    void OnFrame() override;
    void Describe(Fields& f) override;

private:
    Ref<WidgetScreen> m_screen; // in front of its own picture
    Ref<Label> m_words;
    float m_secondsLeft = -1.0f; // below 0: until somebody clears it
};
