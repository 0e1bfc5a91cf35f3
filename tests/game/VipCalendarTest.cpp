// Whoever has a VIP pass finds its calendar among those of daily rewards.
#include "game/StartedGame.h"
#include "player/PlayerData.h"
#include "player/passes/VipPassManager.h"
#include "player/progress/StoreSubscriptionSaveData.h"
#include "screens/calendars/PanelDailyRewardTab.h"
#include "screens/calendars/PanelPopupDailyRewards.h"
#include "ui/framework/Popups.h"

using VipCalendar = GameTest;

TEST_F(VipCalendar, GivesOneThingADay)
{
    StartGame();
    VipPassManager& pass = *PlayerData::Current().m_vipPassManager;
    // 864000 seconds are ten days, so the pass cannot run out during the test.
    pass.UpdateVipPass({.productId = "com.quovanegames.kravix.vip_pass_basic",
                        .storeSubscriptionExpTime = GameManager::TimeInSeconds() + 864000});
    ASSERT_TRUE(pass.GetTodaysReward());
    EXPECT_EQ(pass.GetTodaysReward()->m_quantity, 100);
    const auto popup = Popups::Open<PanelPopupDailyRewards>();
    UiPlayer::RunSeconds(1.0f);
    const auto tabs = popup->Object().GetAllInChildren<PanelDailyRewardTab>();
    // The pass adds its calendar as the last tab. With a single tab, back() would be the month's
    // calendar and the claim below would go to the wrong one.
    ASSERT_GE(tabs.size(), 2u);
    UiPlayer::Picture("month_calendar");
    popup->OnTabPressed(*tabs.back());
    UiPlayer::RunSeconds(1.5f);
    UiPlayer::Picture("vip_calendar");
    UiPlayer::Click(*popup, "buttonClaim");
    UiPlayer::RunSeconds(0.5f);
    // Claiming uses up today's reward and moves the calendar on to day 1, so the next one is not
    // handed out at once.
    EXPECT_FALSE(pass.GetTodaysReward());
    EXPECT_EQ(pass.Calendar().m_RewardDay, 1);
}
