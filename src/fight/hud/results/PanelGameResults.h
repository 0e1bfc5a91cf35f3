// The results of a match whose best moves are seen again behind them.
#pragma once

#include "fight/hud/results/ResultsScreen.h"

class PanelGameResults : public ResultsScreen
{
public:
    Ref<TweenAlpha> flash;

    /// Before each move that is seen again.
    void ReplayScreenFlash();
    void Describe(Fields& f) override;

protected:
    void InitializePanel() override;
    void PrepareEnablePanel(bool instant) override;
};
