/*
 * Opens the roster popup with two wrestlers, compares its title, count and one row with what was
 * passed in, and closes it by its button.
 */
#include "ui/popups/PanelPopupRoster.h"

#include "support/UiPlayer.h"
#include "ui/UiFramework.h"
#include "ui/framework/PopupManager.h"
#include "ui/popups/PanelPopupRosterObject.h"

#include <gtest/gtest.h>

TEST(PanelPopupRoster, ShowsEachWrestlerInARowUntilItIsClosed)
{
    UiFramework::Start();
    auto popup = PopupManager::GetInstance()->ActivatePopUp<PanelPopupRoster>("PanelPopupRoster");
    popup->ShowPopup("Champions", {{.name = "Titan", .power = 0.66f}, {.name = "Falcon", .power = 0.7f}});
    UiPlayer::RunSeconds(0.5f);
    EXPECT_EQ(UiPlayer::TextOf(*popup, "labelTitle"), "Champions");
    EXPECT_EQ(UiPlayer::TextOf(*popup, "labelCount"), "2 wrestlers");
    // Rows are numbered from 00, so 01 is the second wrestler.
    auto* row = UiPlayer::Find(*popup, "Wrestler_01").Get<PanelPopupRosterObject>();
    EXPECT_EQ(UiPlayer::TextOf(*row, "labelName"), "Falcon");
    // Power is a fraction that the row shows in hundredths: 0.7 becomes 70.
    EXPECT_EQ(UiPlayer::TextOf(*row, "labelPower"), "70");
    UiPlayer::Click(*popup, "buttonClose");
    EXPECT_FALSE(popup);
}
