// The results of a match, with its best moves shown again behind them.
#pragma once

#include "fight/hud/results/ResultsScreen.h"

class PanelGameResults : public ResultsScreen
{
public:
    Ref<TweenAlpha> flash;

    /// Flashes before each replayed move.
    void ReplayScreenFlash();
    void Describe(Fields& f) override;

protected:
    void InitializePanel() override;
    void PrepareEnablePanel(bool instant) override;
};
