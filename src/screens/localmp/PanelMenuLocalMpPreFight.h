// Between the lobby and the ring: the player picks his fighter, and then sees him beside the other one's. Both steps
// are the screens that every mode has for them; this one opens them.
#pragma once

#include "ui/framework/PanelBase.h"

class PanelMenuLocalMpPreFight : public PanelBase
{
public:
    /// Where the lobby stands.
    void ShowStep();

protected:
    void PrepareEnablePanel(bool instant) override;

private:
    void Pick();
    void Meet();
};
