/*
 * Adds a grid of rewards to the ordinary leaderboard row. EnablePlayer of the base class fills the
 * rank, name and score, and LoadRewards then fills the grid, separately.
 */
#include "screens/boards/PanelPopupVexholdLeaderboardObject.h"

#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "items/ItemInfo.h"
#include "items/RewardItem.h"
#include "ui/shared/PanelMenuItemObject.h"
#include "ui/shared/PanelMenuRewardObject.h"

LISTED_COMPONENT(PanelPopupVexholdLeaderboardObject);

void PanelPopupVexholdLeaderboardObject::Describe(Fields& f)
{
    PanelPopupLeaderboardObject::Describe(f);
    MEMBERS(f, gridRewards);
    SKIPPED(f, rewardItemObjList);
}

void PanelPopupVexholdLeaderboardObject::LoadRewards(const std::vector<RewardItem>& rewards)
{
    // One object is made for each reward, so the loop can use the same index for both lists. An
    // empty list makes none.
    rewardItemObjList = Templates::MakeMany<PanelMenuRewardObject>(
        "03_UI_Assets/Prefabs/Menu/PanelMenuRewardObject", gridRewards->Object(), rewards.size(), "{0:D3}_Reward");
    for (size_t i = 0; i < rewards.size(); ++i) {
        rewardItemObjList[i]->EnableReward(ItemInfo(rewards[i]), false);
        // shown without a boost, since one that is running now won't count when the tournament ends
        rewardItemObjList[i]->objItem->ShowWithoutBonus();
    }
    // Arranged only after all the rewards have been filled in.
    gridRewards->Reposition();
}
