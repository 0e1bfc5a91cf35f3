// A notice that slides in from its side of the screen, and out again.
#pragma once

#include "determinism/run/ShownInSteps.h"
#include "engine/scene/Component.h"

class Label;

class PanelGameNotificationBanner : public Component
{
public:
    // The layout sets this and the following members.
    Ref<Label> label;
    bool isLeft = false;

    /// Replaces a text that is still shown.
    void Show(const std::string& text, float seconds);
    /// Like Show, for calls from the fight's steps, which may run again.
    void ShowText(const std::string& text, float seconds);
    /// Hides the banner at once.
    void HideBesideScreen();

    void Describe(Fields& f) override;

private:
    float Outside() const;
    Routine ComeAndGo(float seconds);

    struct Notice
    {
        std::string text;
        float seconds = 0.0f;
        bool operator==(const Notice&) const = default;
    };
    void ShowTold();
    ShownInSteps<Notice> m_told{[this] { ShowTold(); }};
};
