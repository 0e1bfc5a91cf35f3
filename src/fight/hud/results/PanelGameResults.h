// The results of a match, with its best moves shown again behind them.
#pragma once

#include "fight/hud/results/ResultsScreen.h"

class PanelGameResults : public ResultsScreen
{
public:
    Ref<TweenAlpha> flash;

    /// Makes the screen flash each time that a move begins to be replayed.
    void ReplayScreenFlash();
    void OnFrame() override;
    void Describe(Fields& f) override;

protected:
    void InitializePanel() override;
    void PrepareEnablePanel(bool instant) override;
};
