// A row of PanelPopupSeasonRewards, for a season or the whole tour.
#pragma once

#include "engine/scene/SceneObject.h"

#include <string>

class Grid;
class Label;
class Reward;
class Widget;

class PanelPopupSeasonRewardsObject : public Component
{
public:
    Ref<Label> labelTitle;
    Ref<Widget> objComplete, objCompleteFull;
    Ref<Grid> gridComplete, gridCompleteFull;

    void Describe(Fields& f) override;
    /// Shows the rewards for finishing the season (`complete`) and for winning all its nodes (`full`). Hides the row if
    /// there are none.
    void EnableRewards(const std::string& title, const Reward& complete, bool isClaimed, const Reward& full,
                       bool isFullClaimed);

private:
    static int LoadRewards(Grid& grid, const Reward& reward, bool isClaimed);
};
