// The game's name over the arena, where two wait for the bell, until the player touches it.
#pragma once

#include "ui/framework/PanelBase.h"

class PanelMenuIntro : public PanelBase
{
public:
    Ref<SceneObject> labelTouch;

    void Describe(Fields& f) override;
    void OnButton_Skip();

protected:
    void PrepareEnablePanel(bool instant) override;

private:
    void ShowFighters();
    void DelayedTapToStart();
};
