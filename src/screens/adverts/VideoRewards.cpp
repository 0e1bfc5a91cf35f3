/*
 * Hands out what a video has earned. The overloads build on each other: a product becomes one
 * reward, one reward becomes a list, and the list version gives the items, marks the save as
 * changed and opens the reward popup.
 */
#include "screens/adverts/VideoRewards.h"

#include "engine/data/Texts.h"
#include "items/ItemInfo.h"
#include "player/rewards/RewardAnalyser.h"
#include "player/save/PlayerSaveData.h"
#include "screens/frame/PanelMenuPlayer.h"
#include "screens/frame/PanelPopupItemReward.h"
#include "services/analytics/Reports.h"
#include "shop/StoreDataItem.h"
#include "ui/framework/popups/Popups.h"

void VideoRewards::Give(const std::vector<RewardItem>& rewards)
{
    // An empty list would otherwise open a popup without any items.
    if (rewards.empty()) return;
    PanelMenuPlayer::OnToggleTallyEvent(false);
    RewardAnalyser::ProcessRewardList(rewards, 1.0f, "REWARD_AD");
    PlayerSaveData::MarkDirty(eSave::MY_PLAYER);
    Popups::Open<PanelPopupItemReward>(Texts::Get("k_AdReward"), "",
                                       std::vector<ItemInfo>(rewards.begin(), rewards.end()));
}

void VideoRewards::Give(const RewardItem& reward)
{
    Give(std::vector{reward});
    Reports::Record("On_Ad_Clicked", {{"kind", reward.m_ItemCategory}, {"reward", reward}});
}

void VideoRewards::Give(const StoreDataItem& product, float worth)
{
    // The cast drops the fraction, so a worth of 2.9 gives 2 pieces.
    Give(RewardItem(product.m_ItemCategory, product.m_subType1, product.m_subType2, static_cast<int>(worth)));
}
