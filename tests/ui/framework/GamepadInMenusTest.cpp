#include "engine/input/Gamepad.h"
#include "engine/input/Input.h"
#include "engine/input/Mouse.h"
#include "engine/ui/UiRoot.h"
#include "support/UiPlayer.h"
#include "ui/UiFramework.h"
#include "ui/framework/PanelPopupOk.h"
#include "ui/framework/PopupManager.h"
#include "ui/framework/input/VirtualCursorController.h"

#include <gtest/gtest.h>

TEST(GamepadInMenus, ItsCursorPressesButtonsAndMakesWayForTheMouse)
{
    UiFramework::Start();
    Ref<PanelPopupOk> popup = PopupManager::GetInstance()->ActivatePopUp<PanelPopupOk>("PanelPopupOk");
    ASSERT_TRUE(popup);
    popup->ShowPopup("Title", "Text", true);
    UiPlayer::RunSeconds(0.5f);
    Gamepad& pad = Input::Add<Gamepad>("Gamepad", DeviceDescription{.interfaceName = "HID"});
    const VirtualCursorController& cursor = *VirtualCursorController::GetInstance();
    const SceneObject& button = UiPlayer::Find(*popup, "buttonCenter");
    const Vec2 target = UiRoot::WorldToScreen(button.Position());
    UiPlayer::RunFrames(2);
    EXPECT_FALSE(cursor.IsShown());
    for (int frame = 0; frame < 600 && (!cursor.IsShown() || glm::distance(cursor.Position(), target) > 5.0f);
         ++frame) {
        const Vec2 way = target - cursor.Position();
        pad.Report("leftStick",
                   glm::length(way) > 100.0f ? glm::normalize(way) : way / 100.0f + way / glm::length(way) * 0.1f);
        UiPlayer::RunFrames();
    }
    pad.Report("leftStick", Vec2(0.0f));
    UiPlayer::RunFrames(2);
    UiPlayer::Picture("VirtualCursor");
    EXPECT_TRUE(popup);
    pad.Report("buttonSouth", 1.0f);
    UiPlayer::RunFrames(3);
    pad.Report("buttonSouth", 0.0f);
    UiPlayer::RunSeconds(1.0f);
    EXPECT_FALSE(popup);

    Input::Add<Mouse>().MoveTo({400.0f, 300.0f});
    UiPlayer::RunFrames();
    Input::Current<Mouse>()->MoveTo({500.0f, 300.0f});
    UiPlayer::RunFrames(3);
    EXPECT_FALSE(cursor.IsShown());
    Input::RemoveAll();
}
