// The terms of use, at the first start on a device: the game goes on when the player has accepted them.
#pragma once

#include "ui/framework/PanelBase.h"

class PanelMenuEula : public PanelBase
{
public:
    Ref<SceneObject> m_ContinueBtn;

    void Describe(Fields& f) override;
    void OnButton_Read();
    void OnButton_Accept();

private:
    Routine DelayedDestroy();
};
