// What the player reads about a mode that isn't open yet.
#include "engine/ui/Widgets.h"
#include "game/StartedGame.h"
#include "online/AsyncGameManager.h"
#include "screens/frame/PanelMenuLocked.h"
#include "screens/home/PanelPopupMatch.h"
#include "screens/profile/PanelPopupLogin.h"
#include "support/UiPlayer.h"
#include "ui/framework/popups/PopupManager.h"

#include <gtest/gtest.h>

using LockedModes = GameTest;

static const PanelMenuLocked* Locked()
{
    PanelBase* screen = UIManager::GetInstance()->GetMenuScreen("PanelMenuLocked");
    return screen ? screen->Object().Get<PanelMenuLocked>() : nullptr;
}

TEST_F(LockedModes, SayFromWhichLevelOnTheyOpen)
{
    StartGame();
    const PanelMenuLocked* locked = Locked();
    ASSERT_TRUE(locked);
    struct Case
    {
        NavigationState mode;
        const char* text;
        Ref<SceneObject> picture;
    };
    // The alliance mode opens when there is a server, so its text names no level.
    for (const Case& it : {Case{NavigationState::ALLIANCE, "", locked->panelAlliance},
                           {NavigationState::VERSUS, "Opens at level 4", locked->panelVersus},
                           {NavigationState::EVENTS, "Opens at level 3", locked->panelEvents},
                           {NavigationState::VEXHOLD, "Opens at level 8", locked->panelChampionship}}) {
        PanelMenuLocked::OnShowLockedEvent(it.mode, true);
        UiPlayer::RunFrames();
        EXPECT_EQ(locked->labelLocked->IsEnabled() ? locked->labelLocked->Text() : "", it.text);
        EXPECT_FALSE(locked->comingSoonLabel->IsEnabled());
        EXPECT_TRUE(it.picture->IsActive());
        EXPECT_FALSE(locked->labelInfo->Text().empty()) << "what it is";
        EXPECT_TRUE(locked->buttonMatch->IsActive()) << "the way to the missing levels";
        EXPECT_FALSE(locked->buttonVersus->IsActive()) << "Versus is shut, too";
        UiPlayer::Picture("locked_" + EnumText(it.mode));
    }
    UiPlayer::Click(*locked, "buttonMatch");
    UiPlayer::RunSeconds(0.5f);
    EXPECT_TRUE(PopupManager::GetInstance()->GetPopupActive<PanelPopupMatch>());
    PanelMenuLocked::OnHideLockedEvent(true);
    UiPlayer::RunFrames();
    EXPECT_FALSE(locked->objContent->IsActive());
}

TEST_F(LockedModes, AskWhoPlays)
{
    StartGame();
    const PanelMenuLocked* locked = Locked();
    std::string answers;
    PanelMenuLocked::OnShowLoginEvent(NavigationState::VERSUS, true,
                                      [&](bool isKnown) { answers += isKnown ? "known " : "guest "; });
    const auto tell = [&](const char* name) {
        UiPlayer::Click(*locked, "buttonLogin");
        UiPlayer::RunSeconds(0.5f);
        auto popup = PopupManager::GetInstance()->GetPopup<PanelPopupLogin>();
        ASSERT_TRUE(popup);
        if (*name) popup->inputName->SetValue(name);
        UiPlayer::Click(*popup, *name ? "buttonCreate" : "buttonClose");
        UiPlayer::RunSeconds(0.5f);
    };
    UiPlayer::Picture("locked_login");
    tell("");
    tell("Somebody");
    EXPECT_EQ(answers, "guest known ");
}
