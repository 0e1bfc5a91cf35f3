// A reward of an event, for a number of points or for a rank on its leaderboard.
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
    Ref<Sprite> spriteBackground; // highlights the next reward, or the player's rank
    Ref<SceneObject> objRank;
    Ref<Label> labelRank, labelRankLocked;
    Ref<SceneObject> objMilestone;
    Ref<Label> labelMilestone, labelPoints;
    Ref<ProgressBar> barProgress;
    Ref<Grid> gridItems;

    void Describe(Fields& f) override;
    /// Shows a reward for points; `index` is that of the row.
    void EnableReward(int index, bool isNext, double score, const RwdData& reward);
    /// Shows a reward for ranks. `lastLimit` is the last rank of the row before.
    void EnablePlace(int64_t lastLimit, bool isPlayers, double score, const RwdData& reward);
    /// Shows a reward with any caption; highlighted if it is the player's.
    void EnableReward(const std::string& caption, bool isPlayers, const std::vector<RewardItem>& rewards);
    void DisableRewards();
    /// Counts the shown points up within this many seconds. Stops at `limit`, the points that the reward requires.
    Routine DelayedTallyReward(double from, double to, double limit, float seconds);

protected:
    virtual void LoadRewards(const std::vector<RewardItem>& rewards, bool isClaimed);

private:
    void ShowPoints(double score, double limit);

    std::vector<Ref<PanelMenuRewardObject>> m_rewards;
};
