// The picture frame around a great move, with its name: two bars slide in, and the other panels step aside.
#pragma once

#include "engine/base/Event.h"
#include "ui/framework/PanelBase.h"

#include <string>

class Label;

class PanelGameCinematic : public PanelBase
{
public:
    static Event<const std::string&, bool>& OnShowCinematicEvent;
    static Event<bool>& OnHideCinematicEvent;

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
