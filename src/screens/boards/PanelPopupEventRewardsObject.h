// One prize of an event: for so many points, or for a place on its leaderboard.
#pragma once

#include "engine/scene/SceneObject.h"

#include <string>

class Grid;
class Label;
class PanelMenuRewardObject;
class ProgressBar;
class RewardItem;
class Sprite;
struct RwdData;

class PanelPopupEventRewardsObject : public Component
{
public:
    Ref<Sprite> spriteBackground; // of the next one, or of his place
    Ref<SceneObject> objRank;
    Ref<Label> labelRank, labelRankLocked;
    Ref<SceneObject> objMilestone;
    Ref<Label> labelMilestone, labelPoints;
    Ref<ProgressBar> barProgress;
    Ref<Grid> gridItems;

    void Describe(Fields& f) override;
    /// For points. The index is that of the row.
    void EnableReward(int index, bool isNext, double score, const RwdData& reward);
    /// For places from the one after the last limit on.
    void EnablePlace(int64_t lastLimit, bool isHis, double score, const RwdData& reward);
    /// For whatever it says. It lights up where that is his.
    void EnableReward(const std::string& caption, bool isHis, const std::vector<RewardItem>& rewards);
    void DisableRewards();
    /// The points go up, in so many seconds.
    Routine DelayedTallyReward(double from, double to, double limit, float seconds);

protected:
    virtual void LoadRewards(const std::vector<RewardItem>& rewards, bool isClaimed);

private:
    void ShowPoints(double score, double limit);

    std::vector<Ref<PanelMenuRewardObject>> m_rewards;
};
