#include "engine/input/Input.h"
#include "engine/input/Mouse.h"
#include "screens/UiFramework.h"
#include "support/PadPlayer.h"
#include "ui/framework/popups/PanelPopupOk.h"
#include "ui/framework/popups/PopupManager.h"

#include <gtest/gtest.h>

TEST(GamepadInMenus, ItsCursorPressesButtonsAndMakesWayForTheMouse)
{
    UiFramework::Start();
    Ref<PanelPopupOk> popup = PopupManager::GetInstance()->ActivatePopUp<PanelPopupOk>("PanelPopupOk");
    ASSERT_TRUE(popup);
    popup->ShowPopup("Title", "Text", true);
    UiPlayer::RunSeconds(0.5f);
    PadPlayer player;
    const VirtualCursorController& cursor = *VirtualCursorController::GetInstance();
    UiPlayer::RunFrames(2);
    EXPECT_FALSE(cursor.IsShown());
    player.MoveTo(UiPlayer::Find(*popup, "buttonCenter"));
    UiPlayer::Picture("VirtualCursor");
    EXPECT_TRUE(popup);
    player.Press("buttonSouth");
    UiPlayer::RunSeconds(1.0f);
    EXPECT_FALSE(popup);

    Input::Add<Mouse>().MoveTo({400.0f, 300.0f});
    UiPlayer::RunFrames();
    Input::Current<Mouse>()->MoveTo({500.0f, 300.0f});
    UiPlayer::RunFrames(3);
    EXPECT_FALSE(cursor.IsShown());
    Input::RemoveAll();
}
