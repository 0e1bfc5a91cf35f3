// The picture frame around a great move, with its name: two bars slide in, and the other panels step aside.
#pragma once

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
    void OnShowCinematic(const std::string& text, bool instant);
    void OnHideCinematic(bool instant);
    void MoveBars(float y, float seconds);
    void ShowName(const std::string& text);
};
