// Who has won, and what the player takes home; from here he goes back to the menu.
#pragma once

#include "ui/framework/PanelBase.h"

class Label;

/// What a match is worth to the player.
struct MatchGains
{
    bool hasWon = false;
    int xp = 0;
    int cash = 0;
};

// At rest: belts, rewards as items, the video that doubles them, the match seen again.
class PanelGameResultsOld : public PanelBase
{
public:
    /// Set before the screen comes, by whoever decides it.
    static inline MatchGains gains;

    Ref<SceneObject> objVictory;
    Ref<SceneObject> objDefeat;
    Ref<Label> labelRewards;
    Ref<Label> labelLevel;

    void OnButton_Continue();
    void Describe(Fields& f) override;

protected:
    void PrepareEnablePanel(bool instant) override;
};
