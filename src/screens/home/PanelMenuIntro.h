// The title screen: the game's name over the arena, where two wrestlers wait for the bell, until the player touches the
// screen or presses any button. Since it shows the arena, there is no picture that a server could replace.
#pragma once

#include "ui/framework/PanelConnecting.h"

#include <optional>

class Label;

class PanelMenuIntro : public PanelBase
{
public:
    Ref<SceneObject> labelTouch;
    Ref<Label> labelStart;

    void Describe(Fields& f) override;
    void OnFrame() override;
    void OnButton_Skip();

protected:
    void PrepareEnablePanel(bool instant) override;
    void CompleteDisablePanel() override;

private:
    void ShowFighters();
    void DelayedTapToStart();

    // shows the sign of waiting, from the moment when the player touches the screen
    std::optional<PanelConnecting::Waiting> m_waits;
};
