// What a VIP pass brings: its calendar, its stages, and the page that explains it.
#include "game/StartedGame.h"
#include "player/PlayerData.h"
#include "player/passes/VipPassManager.h"
#include "player/progress/StoreSubscriptionSaveData.h"
#include "screens/calendars/PanelDailyRewardTab.h"
#include "screens/calendars/PanelPopupDailyRewards.h"
#include "screens/home/PanelMenuHome.h"
#include "screens/home/PanelMenuHomeWidgetVIP.h"
#include "screens/vip/PanelPopupStageUp.h"
#include "screens/vip/PanelPopupVipHub.h"
#include "ui/framework/PanelMenuSubNavigationObject.h"
#include "ui/framework/TabStrip.h"
#include "ui/framework/popups/PanelPopupOk.h"
#include "ui/framework/popups/Popups.h"

// Checks a VIP pass through the player's data and through the screens that show it. Each test
// starts the game and then has GetPass put a basic pass of ten days into the player's data, since
// the pass manager is reached through that data. From there the tests claim from the calendar,
// open the hub from the home tile or from the stage display, or add points and watch the
// celebration. Time passes only where a test runs it, so each check on a screen comes after some
// seconds of running.
class Vip : public GameTest
{
protected:
    static VipPassManager& GetPass()
    {
        VipPassManager& pass = *PlayerData::Current().m_vipPassManager;
        pass.UpdateVipPass({.productId = "com.quovanegames.kravix.vip_pass_basic",
                            .storeSubscriptionExpTime = GameManager::TimeInSeconds() + 864000});
        return pass;
    }
};

TEST_F(Vip, TheCalendarGivesOneThingADay)
{
    StartGame();
    VipPassManager& pass = GetPass();
    ASSERT_TRUE(pass.GetTodaysReward());
    EXPECT_EQ(pass.GetTodaysReward()->m_quantity, 100);
    const auto popup = Popups::Open<PanelPopupDailyRewards>();
    UiPlayer::RunSeconds(1.0f);
    const auto tabs = popup->Object().GetAllInChildren<PanelDailyRewardTab>();
    ASSERT_GE(tabs.size(), 2u);
    UiPlayer::Picture("month_calendar");
    popup->OnTabPressed(*tabs.back());
    UiPlayer::RunSeconds(1.5f);
    UiPlayer::Picture("vip_calendar");
    UiPlayer::Click(*popup, "buttonClaim");
    UiPlayer::RunSeconds(0.3f);
    UiPlayer::Picture("vip_claimed");
    // Together with the 0.3 above this makes a full second after the claim; the split is there for
    // a picture in between.
    UiPlayer::RunSeconds(0.7f);
    EXPECT_FALSE(pass.GetTodaysReward());
    EXPECT_EQ(pass.Calendar().m_RewardDay, 1);
}

TEST_F(Vip, IsSeenAtHome)
{
    StartGame();
    // The tile is still inactive at this point, and passing true lets the search find it all the
    // same.
    const auto* tile = OpenExtrasAtHome().Object().GetInChildren<PanelMenuHomeWidgetVIP>(true);
    EXPECT_FALSE(tile->Object().IsActive()) << "nobody sells one here";
    // The tile was fetched before the pass exists and is not fetched again: it has to notice the
    // pass by itself while the game runs.
    GetPass();
    UiPlayer::RunSeconds(0.5f);
    UiPlayer::Picture("vip_home");
    EXPECT_EQ(UiPlayer::TextOf(*tile, "labelInfo"), "Basic");
    UiPlayer::Click(tile->Object());
    UiPlayer::RunSeconds(0.5f);
    EXPECT_TRUE(PopupManager::GetInstance()->GetPopup<PanelPopupVipHub>());
}

TEST_F(Vip, TheStageLeadsToAllThatThereIsToKnow)
{
    StartGame();
    GetPass();
    UiPlayer::RunSeconds(0.5f);
    UiPlayer::Click(*UIManager::GetInstance()->GetPlayer(), "objVipStage");
    UiPlayer::RunSeconds(0.5f);
    const Ref<PanelPopupVipHub> hub = PopupManager::GetInstance()->GetPopup<PanelPopupVipHub>();
    ASSERT_TRUE(hub);
    UiPlayer::Picture("vip_info");
    UiPlayer::Click(hub->tabs->At(1).Object());
    UiPlayer::RunSeconds(0.3f);
    EXPECT_TRUE(hub->objPerk->IsActive());
    EXPECT_TRUE(hub->objSelection[0]->IsActive()); // the player's own kind of VIP pass is marked
    EXPECT_FALSE(hub->objSelection[1]->IsActive());
    UiPlayer::Picture("vip_perks");
    UiPlayer::Click(hub->tabs->At(2).Object());
    UiPlayer::RunSeconds(0.3f);
    // A new pass has no points yet, and its first stage takes 100.
    EXPECT_EQ(UiPlayer::TextOf(*hub, "labelVipPoints"), "0/100");
    UiPlayer::Picture("vip_stages");
}

/// After two purchases in a row, every new stage of the VIP pass is celebrated exactly once.
TEST_F(Vip, StagesAreCelebratedBehindWhatIsOpen)
{
    StartGame();
    VipPassManager& pass = GetPass();
    // Stages take 100 and then 200 points. 120 passes the first and leaves 20; 250 more make 270,
    // which passes the second and leaves 70. Each call returns two entries though it passes one
    // stage, so the size is no count of stages.
    EXPECT_EQ(pass.AddVipPoints(120).size(), 2u);
    EXPECT_EQ(pass.AddVipPoints(250).size(), 2u);
    const Ref<PanelPopupOk> before = Popups::Open<PanelPopupOk>("Title", "First this", false);
    // The first call takes up both purchases in one popup, which leaves the second call nothing to
    // show.
    ASSERT_TRUE(PanelPopupStageUp::ShowStageUp({}));
    EXPECT_FALSE(PanelPopupStageUp::ShowStageUp({}));
    const Ref<PanelPopupStageUp> popup = PopupManager::GetInstance()->GetPopup<PanelPopupStageUp>();
    UiPlayer::RunSeconds(0.3f);
    // The popup exists already but stays inactive until the one opened before it is closed.
    EXPECT_FALSE(popup->Object().IsActive());
    before->ClosePopup(true);
    UiPlayer::RunSeconds(0.3f);
    // The count starts from the stage before both purchases, not from the one between them.
    EXPECT_EQ(UiPlayer::TextOf(*popup->experience, "labelLevel"), "Stage 0");
    UiPlayer::RunSeconds(4.5f);
    EXPECT_EQ(UiPlayer::TextOf(*popup->experience, "labelLevel"), "Stage 2");
    EXPECT_EQ(UiPlayer::TextOf(*popup->experience, "labelXp"), "To Stage 3: 70 / 300");
    EXPECT_TRUE(UiPlayer::IsShown(*popup, "labelClose"));
    UiPlayer::Picture("vip_stage_up");
    popup->OnButton_Close();
    UiPlayer::RunSeconds(2.0f);
    // The reference turns false once the closed popup is gone, hence the wait before this check.
    EXPECT_FALSE(popup);
}
