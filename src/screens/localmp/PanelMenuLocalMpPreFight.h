// The screens between the lobby and the ring: the player chooses a fighter, then sees both fighters. Both steps use the
// same screens as all modes.
#pragma once

#include "ui/framework/PanelBase.h"

class PanelMenuLocalMpPreFight : public PanelBase
{
public:
    /// Shows the screen for the lobby's present step.
    void ShowStep();

protected:
    void PrepareEnablePanel(bool instant) override;

private:
    void Pick();
    void Meet();
};
