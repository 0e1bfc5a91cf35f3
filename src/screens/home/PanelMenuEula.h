// The terms of use, at the first start on a device. The game goes on when the player has accepted them. They are shown
// over the arena, so there is no background picture that a server could replace.
#pragma once

#include "ui/framework/PanelBase.h"

class PanelMenuEula : public PanelBase
{
public:
    Ref<SceneObject> m_ContinueBtn;
    Ref<SceneObject> objCurtain; // covers the screen until the arena behind it is loaded

    void Describe(Fields& f) override;
    void OnButton_Read();
    void OnButton_Accept();

protected:
    void PrepareEnablePanel(bool instant) override;

private:
    Routine RaiseCurtain();
    Routine DelayedDestroy();
};
