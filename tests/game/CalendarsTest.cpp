// The popup with all calendars of gifts.
#include "engine/ui/Widgets.h"
#include "engine/ui/pointer/TouchArea.h"
#include "engine/ui/pointer/UiPointer.h"
#include "game/StartedGame.h"
#include "player/PlayerData.h"
#include "screens/calendars/PanelDailyRewardTab.h"
#include "screens/calendars/PanelMenuDailyRewardObject.h"
#include "screens/calendars/PanelPopupDailyRewards.h"
#include "screens/frame/PanelPopupItemReward.h"
#include "screens/home/PanelMenuHome.h"
#include "screens/home/PanelMenuHomeDailyReward.h"
#include "support/UiPlayer.h"
#include "ui/framework/input/Reach.h"
#include "ui/framework/popups/Popups.h"
#include "ui/shared/PanelMenuItemObject.h"

using Calendars = GameTest;

TEST_F(Calendars, ShowMissedDays)
{
    StartGame();
    const auto daysOfMonth = [] {
        const auto popup = Popups::Open<PanelPopupDailyRewards>();
        UiPlayer::RunSeconds(0.5f);
        popup->OnTabPressed(*popup->Object().GetAllInChildren<PanelDailyRewardTab>().front());
        UiPlayer::RunSeconds(0.5f);
        UiPlayer::Picture("calendar_of_month");
        const size_t days = popup->Object().GetAllInChildren<PanelMenuDailyRewardObject>().size();
        popup->ClosePopup(true);
        UiPlayer::RunSeconds(0.5f);
        return days;
    };
    DateTime::SetClock([] { return DateTime::FromUnixSeconds(1798286400.0); }); // the 26th of December
    const auto begin = [](int daysAgo) {
        PlayerData::Current().m_intallDate = std::to_string(GameManager::TimeInSeconds() - daysAgo * 86'400);
    };
    begin(0);
    EXPECT_EQ(daysOfMonth(), 6u);
    begin(60);
    EXPECT_EQ(daysOfMonth(), 31u);
    DateTime::SetClock({});
}

/// For the player it is nine in the evening of 31 December, but in UTC the new year has begun. The calendar must have
/// the name of the player's month.
TEST_F(Calendars, OfTheMonthAreCalledAfterThePlayersMonth)
{
    setenv("TZ", "UTC+5", 1);
    tzset();
    DateTime::SetClock([] { return *DateTime::From(2027, 1, 1, 2); });
    StartGame();
    const auto popup = Popups::Open<PanelPopupDailyRewards>();
    UiPlayer::RunSeconds(0.5f);
    std::string names;
    for (const auto* tab : popup->Object().GetAllInChildren<PanelDailyRewardTab>())
        names += tab->Object().GetInChildren<Label>()->Text() + " ";
    EXPECT_THAT(names, testing::HasSubstr("December"));
    DateTime::SetClock({});
    unsetenv("TZ");
    tzset();
}

/// The tile at home shows the gifts of several calendars in turn. A press on it must open the calendar whose gift it
/// shows.
TEST_F(Calendars, OpenAtTheGiftThatWasPressedAtHome)
{
    StartGame();
    const auto giftOn = [](const PanelMenuItemObject& item) {
        return item.labelInfo->Text() + " " + item.labelCount->Text();
    };
    const auto* tile = OpenExtrasAtHome().Object().GetInChildren<PanelMenuHomeDailyReward>();
    const std::string first = giftOn(*tile->objItem);
    ASSERT_TRUE(UiPlayer::RunUntil([&] { return giftOn(*tile->objItem) != first; }, 12.0f));
    const std::string gift = giftOn(*tile->objItem);
    UiPlayer::RunSeconds(0.5f);
    UiPlayer::Click(tile->Object());
    UiPlayer::RunSeconds(1.0f);
    std::vector<std::string> days;
    for (const auto* item :
         Scenes::FindComponent<PanelPopupDailyRewards>()->Object().GetAllInChildren<PanelMenuItemObject>())
        days.push_back(giftOn(*item));
    EXPECT_THAT(days, testing::Contains(gift));
}

/// After the player has claimed a gift, presses must not go through the calendars to what lies below, until the prize
/// is shown.
TEST_F(Calendars, LetNoPressThroughUntilTheClaimedPrizeComes)
{
    StartGame();
    const auto popup = Popups::Open<PanelPopupDailyRewards>();
    UiPlayer::RunSeconds(1.0f);
    const Vec2 place = Reach::MiddleOf(*popup->buttonClaim->Get<TouchArea>());
    UiPlayer::Click(*popup, "buttonClaim");
    UiPlayer::RunFrames(5);
    const SceneObject* top = UiPointer::ObjectAt(place);
    EXPECT_TRUE(top && top->IsBelow(popup->Object()) && !top->Get<Button>());
    UiPlayer::RunSeconds(2.0f);
    EXPECT_TRUE(Scenes::FindComponent<PanelPopupItemReward>());
}
