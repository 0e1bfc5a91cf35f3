// The frame around a special, with its name: two bars slide in, and the other panels are hidden.
#pragma once

#include "determinism/run/ShownInSteps.h"
#include "fight/events/NoticeEvents.h"
#include "ui/framework/PanelBase.h"

class Label;

class PanelGameCinematic : public PanelBase, public NoticeEvents
{
public:
    Ref<SceneObject> objTop;
    Ref<SceneObject> objBottom;
    Ref<Label> labelText;

    void Describe(Fields& f) override;

protected:
    void InitializePanel() override;

private:
    struct Frame
    {
        bool isOn = false;
        std::string text;
        bool isInstant = false;
        bool operator==(const Frame&) const = default;
    };
    void ShowFrame();
    void MoveBars(float y, float seconds);
    void ShowName(const std::string& text);

    ShownInSteps<Frame> m_frame{[this] { ShowFrame(); }};
};
