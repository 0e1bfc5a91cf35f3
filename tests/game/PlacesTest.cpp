// Where news, messages and addresses lead.
#include "engine/base/EnumTable.h"
#include "game/StartedGame.h"
#include "player/inbox/InboxMessage.h"
#include "screens/DeepLinks.h"
#include "ui/framework/PanelNotificationText.h"
#include "ui/framework/PanelPopupYesNo.h"
#include "ui/framework/PopupManager.h"

using Places = GameTest;

TEST_F(Places, AllOpenAndLeadBackHome)
{
    using enum UIManager::MenuState;
    StartGame();
    const auto last = static_cast<int>(UIFeedNavigation::COLLECTIONS);
    for (int i = 1; i <= last; ++i) {
        const auto place = static_cast<UIFeedNavigation>(i);
        SCOPED_TRACE(EnumText(place));
        const UIManager::MenuState screen = DeepLinks::ScreenOf(place);
        DeepLinks::Open(place, {.product = place == UIFeedNavigation::STORE_TAB ? "0,1" : ""});
        UiPlayer::RunSeconds(0.6f);
        if (screen == NULL_) {
            EXPECT_EQ(UIManager::GetStateMenu(), HOME);
            EXPECT_TRUE(Scenes::FindComponent<PanelNotificationText>()->GetActive()) << "he is told";
            continue;
        }
        EXPECT_EQ(UIManager::GetStateMenu(), screen);
        bool isAskedToQuit = false; // on the first screens of the modes
        for (int presses = 0; presses < 2 && UIManager::GetStateMenu() != HOME && !isAskedToQuit; ++presses) {
            UIManager::GetInstance()->OnInput_Back(); // closes what explains a screen at the first visit
            UiPlayer::RunSeconds(0.6f);
            auto question = PopupManager::GetInstance()->GetPopup<PanelPopupYesNo>();
            if ((isAskedToQuit = static_cast<bool>(question))) question->ClosePopup(true);
        }
        EXPECT_TRUE(isAskedToQuit || UIManager::GetStateMenu() == HOME) << "back";
        UIManager::OnMenuUITransitionEvent(HOME);
        UiPlayer::RunSeconds(0.6f);
    }
}
