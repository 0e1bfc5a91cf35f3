// The inbox of the menu and the messages in it.
#include "engine/ui/Widgets.h"
#include "game/StartedGame.h"
#include "items/kinds/eBoostID.h"
#include "items/kinds/eCurrency.h"
#include "player/PlayerData.h"
#include "player/inbox/PlayerInbox.h"
#include "player/inventory/PlayerInventory.h"
#include "player/rewards/RewardAnalyser.h"
#include "screens/frame/PanelMenuPlayer.h"
#include "screens/frame/PanelPopupItemReward.h"
#include "screens/inbox/PanelMenuSocialInbox.h"
#include "screens/inbox/PanelMenuSocialInboxMessage.h"
#include "screens/inbox/PanelMenuSocialInboxObject.h"
#include "screens/loot/PanelMenuLoot.h"
#include "ui/framework/Badge.h"
#include "ui/framework/PanelConnecting.h"
#include "ui/framework/lists/UIListWrap.h"
#include "ui/framework/popups/PanelPopupOk.h"
#include "ui/framework/popups/PopupManager.h"
#include "ui/shared/PanelMenuItemObject.h"

#include <atomic>
#include <ctime>

class InboxScreen : public GameTest
{
protected:
    static constexpr int gold = static_cast<int>(eCurrency::Gold);

    static bool Send(const std::string& title, int amount)
    {
        const auto write = [&] {
            return Inbox::Words{title, "You came second in the Open Ring while you were away. Well done!"};
        };
        return RewardAnalyser::AddRewardToInbox({{eItemCategory::CURRENCY, gold, -1, amount}}, write, "");
    }
    static PanelMenuSocialInbox& Open()
    {
        UIManager::OnMenuUITransitionEvent(UIManager::MenuState::SOCIAL);
        UiPlayer::RunSeconds(1.0f);
        return *Scenes::FindComponent<PanelMenuSocialInbox>();
    }
};

TEST_F(InboxScreen, GivesWhatAMessageHoldsAndKeepsItsPlace)
{
    StartGame();
    PlayerInbox::Current().AddNews(
        [] { return Inbox::Words{"Old loot cases", "Your old cases have become new ones."}; });
    ASSERT_TRUE(Send("Second place", 20));
    UiPlayer::RunSeconds(0.5f);
    const auto* bar = Scenes::FindComponent<PanelMenuPlayer>();
    EXPECT_EQ(bar->objInbox->labelCount->Text(), "1") << "one of the two can be claimed";
    UiPlayer::Picture("inbox_home");
    UiPlayer::Click(*bar, "buttonInbox");
    UiPlayer::RunSeconds(1.0f);
    auto* inbox = Scenes::FindComponent<PanelMenuSocialInbox>();
    ASSERT_TRUE(inbox);
    const auto rows = inbox->gridList->Object().GetAllInChildren<PanelMenuSocialInboxObject>();
    ASSERT_EQ(rows.size(), 2u);
    EXPECT_EQ(UiPlayer::TextOf(*inbox->inboxMessage, "labelTitle"), "Second place") << "the newest message is open";
    UiPlayer::Picture("inbox_message");
    const int64_t before = PlayerData::Current().m_wallet.Gold();
    UiPlayer::Click(*inbox->inboxMessage, "buttonClaim");
    UiPlayer::RunSeconds(2.0f);
    ASSERT_TRUE(PopupManager::GetInstance()->GetPopup<PanelPopupItemReward>());
    EXPECT_EQ(PlayerData::Current().m_wallet.Gold(), before + 20);
    PopupManager::GetInstance()->GetPopup<PanelPopupItemReward>()->ClosePopup(true);
    UiPlayer::Click(rows[1]->Object());
    UiPlayer::RunSeconds(0.3f);
    UiPlayer::Picture("inbox_claimed");
    EXPECT_EQ(PlayerInbox::Current().GetUnreadCount(), 0);
    UiPlayer::Click(*inbox->inboxMessage, "buttonDelete");
    EXPECT_EQ(PlayerInbox::Current().GetMessages().size(), 1u);
}

TEST_F(InboxScreen, CountsWhatIsInAMessageManyTimes)
{
    StartGame();
    RewardAnalyser::AddRewardToInbox(
        std::vector(13, RewardItem(eItemCategory::CURRENCY, gold, -1, 2)),
        [] { return Inbox::Words{"A season's days", ""}; }, "");
    PanelMenuSocialInbox& inbox = Open();
    UiPlayer::Click(inbox.gridList->Object().GetInChildren<PanelMenuSocialInboxObject>()->Object());
    UiPlayer::RunSeconds(0.3f);
    const auto tiles = inbox.inboxMessage->gridItems->Object().GetAllInChildren<PanelMenuItemObject>();
    ASSERT_EQ(tiles.size(), 1u) << "thirteen would cover the buttons below";
    EXPECT_EQ(tiles[0]->labelInfo->Text(), "26");
}

TEST_F(InboxScreen, AsksBeforeAnythingIsLost)
{
    StartGame();
    PlayerData& player = PlayerData::Current();
    PlayerWallet& wallet = player.m_wallet;
    constexpr int prize = 1000;
    const ItemId boost{eItemCategory::BOOSTS, static_cast<int>(eBoostID::CASH_MULTIPLIER_1)};
    player.m_inventory->Add(boost);
    ASSERT_TRUE(player.m_inventory->UseBoost(boost));
    const int64_t full = PlayerWallet::GetCurrencyLimit(eCurrency::Cash);
    ASSERT_TRUE(wallet.AttemptCredit(eCurrency::Cash, static_cast<int>(full - wallet.Cash() - prize), ""));
    const std::vector<RewardItem> rewards{{eItemCategory::CURRENCY, static_cast<int>(eCurrency::Cash), -1, prize}};
    RewardAnalyser::AddRewardToInbox(rewards, [] { return Inbox::Words{"A prize", ""}; }, "");
    PanelMenuSocialInbox& inbox = Open();
    for (const bool agrees : {false, true}) {
        inbox.OnButton_ClaimAll();
        UiPlayer::RunSeconds(1.0f);
        const auto question = PopupManager::GetInstance()->GetPopup<PanelPopupYesNo>();
        ASSERT_TRUE(question)
            << "the game should ask, since there was room for the prize, but not for what the player's boost adds";
        EXPECT_EQ(wallet.Cash(), full - prize);
        agrees ? question->OnButton_Right() : question->OnButton_Left();
        UiPlayer::RunSeconds(1.0f);
    }
    EXPECT_EQ(wallet.Cash(), full);
}

/// A message promises to restore an earlier save, but the servers have none, since they don't know the player. The
/// player must be told.
TEST_F(InboxScreen, TellsWhereAnEarlierSaveDoesntCome)
{
    StartGame();
    PlayerInbox::Current().PushLocalRewardData(
        {.rewardName = "As you were", .rewardData = "YES,,,,INBOX_PROGRESSION;before"});
    PanelMenuSocialInbox& inbox = Open();
    UiPlayer::Click(inbox.gridList->Object().GetInChildren<PanelMenuSocialInboxObject>()->Object());
    UiPlayer::RunSeconds(0.3f);
    UiPlayer::Click(*inbox.inboxMessage, "buttonClaim");
    UiPlayer::RunSeconds(1.0f);
    EXPECT_TRUE(PopupManager::GetInstance()->GetPopup<PanelPopupOk>());
    EXPECT_FALSE(PanelConnecting::IsNeeded());
}

/// Messages whose time is over disappear without a notice. A press must still open the message that was pressed.
TEST_F(InboxScreen, ShowsTheMessageThatWasPressedThoughOthersHaveGone)
{
    StartGame();
    std::atomic<double> now = static_cast<double>(DateTime::UtcNow().UnixSeconds());
    DateTime::SetClock([&now] { return DateTime::FromUnixSeconds(now); });
    const int64_t millis = DateTime::UtcNow().UnixMilliseconds();
    for (const auto& [title, age, end] :
         {std::tuple("Old", 3, int64_t{-1}), {"New", 2, -1}, {"Brief", 1, millis + 5000}})
        PlayerInbox::Current().PushLocalRewardData({.rewardName = title,
                                                    .rewardData = "NO,NO,,,,",
                                                    .createdTimeStamp = millis - 1000 * age,
                                                    .expiredTimeStamp = end});
    const PanelMenuSocialInbox& inbox = Open();
    const auto rows = inbox.gridList->Object().GetAllInChildren<PanelMenuSocialInboxObject>();
    ASSERT_EQ(rows.size(), 3u);
    now += 10;
    ASSERT_EQ(rows[1]->labelName->Text(), "New");
    UiPlayer::Click(rows[1]->Object());
    UiPlayer::RunSeconds(0.3f);
    EXPECT_EQ(inbox.inboxMessage->labelTitle->Text(), "New");
    DateTime::SetClock({});
}

TEST_F(InboxScreen, IsntCalledForWhatHasExpired)
{
    StartGame();
    std::atomic<double> now = static_cast<double>(DateTime::UtcNow().UnixSeconds());
    DateTime::SetClock([&now] { return DateTime::FromUnixSeconds(now); });
    const auto ends = static_cast<int64_t>(now) * 1000 + 5000;
    const std::vector<RewardItem> prize{{eItemCategory::CURRENCY, gold, -1, 20}};
    ASSERT_TRUE(RewardAnalyser::AddRewardToInbox(prize, [] { return Inbox::Words{"Second place", ""}; }, "Cup7", ends));
    ASSERT_TRUE(Send("First place", 50));
    UiPlayer::RunSeconds(1.5f);
    const Badge& badge = *Scenes::FindComponent<PanelMenuPlayer>()->objInbox;
    EXPECT_EQ(badge.labelCount->Text(), "2");
    now += 10;
    UiPlayer::RunSeconds(1.1f);
    EXPECT_EQ(badge.labelCount->Text(), "1");
    DateTime::SetClock({});
}

TEST_F(InboxScreen, LeadsToTheTabThatAMessageNames)
{
    StartGame();
    PlayerInbox::Current().PushLocalRewardData(
        {.rewardName = "Stash", .description = "Have a look.", .rewardData = "NO,NO,,,,6,Items,,"});
    const PanelMenuSocialInbox& inbox = Open();
    UiPlayer::Click(inbox.gridList->Object().GetInChildren<PanelMenuSocialInboxObject>()->Object());
    UiPlayer::RunSeconds(0.3f);
    UiPlayer::Click(*inbox.inboxMessage, "buttonNavigate");
    UiPlayer::RunSeconds(1.0f);
    ASSERT_EQ(UIManager::GetStateMenu(), UIManager::MenuState::LOOT);
    EXPECT_TRUE(UiPlayer::IsShown(*Scenes::FindComponent<PanelMenuLoot>(), "panelItems"));
}

TEST_F(InboxScreen, OpensAtOnceHoweverMuchIsInIt)
{
    StartGame();
    for (int i = 0; i < 300; ++i) ASSERT_TRUE(Send("Prize " + std::to_string(i), 1));
    Open();
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::HOME);
    UiPlayer::RunSeconds(1.0f);
    const std::clock_t begun = std::clock(); // measures processor time, since other programs may keep the machine busy
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::SOCIAL);
    UiPlayer::RunFrames(2);
    const double seconds = static_cast<double>(std::clock() - begun) / CLOCKS_PER_SEC;
    EXPECT_LT(seconds, 0.1);
    RecordProperty("milliseconds", static_cast<int>(seconds * 1000.0));
    UiPlayer::RunSeconds(1.0f);
    auto* inbox = Scenes::FindComponent<PanelMenuSocialInbox>();
    UiPlayer::Picture("inbox_full");
    UiPlayer::TurnWheel(inbox->gridList->Object(), -20.0f);
    UiPlayer::RunSeconds(0.5f);
    UiPlayer::Picture("inbox_scrolled");
    const int64_t before = PlayerData::Current().m_wallet.Gold();
    UiPlayer::Click(*inbox, "buttonClaimAll");
    UiPlayer::RunSeconds(1.0f);
    EXPECT_EQ(PlayerData::Current().m_wallet.Gold(), before + 300);
    EXPECT_FALSE(PlayerInbox::Current().GetMessageRewardsValid());
}
