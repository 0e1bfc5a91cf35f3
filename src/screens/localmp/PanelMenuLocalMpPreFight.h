// Leads both players from the lobby into the ring: each chooses a fighter, then both see both fighters. The two screens
// for this are the same as in all other modes.
#pragma once

#include "ui/framework/PanelBase.h"

class PanelMenuLocalMpPreFight : public PanelBase
{
public:
    /// Opens the screen that the player needs now: the choice of a fighter, or the view of both fighters.
    void ShowStep();

protected:
    void PrepareEnablePanel(bool instant) override;

private:
    void ChooseFighter();
    void ShowBothFighters();
};
