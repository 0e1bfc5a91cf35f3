// The results of a match. Once the player has seen their wrestler and the rewards, the match's best moves are shown
// again in the wrestler's place.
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

private:
    Routine UncoverReplay();

    bool m_hasReplay = false, m_isReplaySeen = false;
};
