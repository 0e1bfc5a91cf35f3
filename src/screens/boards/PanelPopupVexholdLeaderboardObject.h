// A row of PanelPopupVexholdLeaderboard: a rank and its reward.
#pragma once

#include "screens/boards/PanelPopupLeaderboardObject.h"

#include <vector>

class Grid;
class PanelMenuRewardObject;
class RewardItem;

class PanelPopupVexholdLeaderboardObject : public PanelPopupLeaderboardObject
{
public:
    Ref<Grid> gridRewards;

    void Describe(Fields& f) override;
    void LoadRewards(const std::vector<RewardItem>& rewards);

private:
    std::vector<Ref<PanelMenuRewardObject>> rewardItemObjList;
};
