// A notice that slides in from its side of the screen and out again.
#pragma once

#include "determinism/run/ShownInSteps.h"
#include "engine/scene/Component.h"

class Label;

class PanelGameNotificationBanner : public Component
{
public:
    // Set by the layout.
    Ref<Label> label;
    bool isLeft = false;

    /// Anew, also while another text is up.
    void Show(const std::string& text, float seconds);
    /// As a step has it. Steps that run again tell in their order, which a guess may have had the other way round.
    void Tell(int player, const std::string& text, float seconds);
    /// What only a wrong guess had gives way to what stood there.
    void StopUndone(int sinceFrame);
    /// Out of sight at once.
    void Park();

    void Describe(Fields& f) override;

private:
    float Outside() const;
    Routine ComeAndGo(float seconds);

    struct Notice
    {
        std::string text;
        float seconds;
    };
    ShownInSteps<Notice> m_told;
};
