// The menu of a paused fight: on, or out of it, and whether it is heard.
#pragma once

#include "ui/framework/PanelBase.h"

class Label;

// At rest: both teams with their moves and abilities, the rules of the match, the question before leaving.
class PanelGamePauseNew : public PanelBase
{
public:
    Ref<Label> labelSFX;

    void OnButton_Resume();
    void OnButton_Menu();
    void OnButton_ToggleSFX();
    void Describe(Fields& f) override;

protected:
    void PrepareEnablePanel(bool instant) override;
};
